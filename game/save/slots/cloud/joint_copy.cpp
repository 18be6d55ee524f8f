#include "game/save/slots/cloud/joint_copy.hpp"

#include "game/save/slots/transfer/compression_helper.hpp"

static constexpr std::string_view Others = R"(,"other-slots":")", End = R"("})";

std::string JointCopy::Make(std::string slot, std::string_view otherSlots) {
  slot.pop_back();
  return slot.append(Others).append(CompressionHelper::Compress(otherSlots)).append(End);
}

std::string_view JointCopy::SlotIn(std::string_view copy) {
  return copy.substr(0, std::min(copy.rfind(Others), copy.size() - 1));
}

std::string JointCopy::OtherSlotsIn(std::string_view copy) {
  const size_t start = copy.rfind(Others);
  if (start == std::string_view::npos) return "";
  copy.remove_prefix(start + Others.size());
  return CompressionHelper::Decompress(copy.substr(0, copy.size() - End.size()));
}
