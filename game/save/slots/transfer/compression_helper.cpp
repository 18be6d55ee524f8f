#include "game/save/slots/transfer/compression_helper.hpp"

#include "engine/platform/codec.hpp"

std::string CompressionHelper::Compress(std::string_view text) { return Codec::Base64(Codec::Gzip(text)); }

std::string CompressionHelper::Decompress(std::string_view compressedText) {
  constexpr size_t LargestText = 16 << 20;
  constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
  std::string text = Codec::Gunzip(Codec::FromBase64(compressedText), LargestText);
  if (text.starts_with(ByteOrderMark)) text.erase(0, ByteOrderMark.size());
  return text;
}
