#include "game/dungeons/logic/roll_keys.hpp"

#include "engine/platform/codec.hpp"

namespace {
// Reverses the bytes of a GUID's first three groups, as the hash needs them.
std::array<uint8_t, 16> Swapped(std::array<uint8_t, 16> bytes) {
  std::reverse(bytes.begin(), bytes.begin() + 4);
  std::reverse(bytes.begin() + 4, bytes.begin() + 6);
  std::reverse(bytes.begin() + 6, bytes.begin() + 8);
  return bytes;
}
}  // namespace

Guid GuidUtils::GenerateDeterministicGuid(const Guid& first, const Guid& second) {
  std::string both;
  for (const Guid& guid : {first, second})
    for (uint8_t byte : Swapped(guid.Bytes())) both += char(byte);
  std::array<uint8_t, 16> bytes;
  std::ranges::copy_n(Codec::Sha1(both).begin(), 16, bytes.begin());
  bytes[7] = uint8_t((bytes[7] & 0x0F) | 0x40);  // version 4: a random GUID
  bytes[8] = uint8_t((bytes[8] & 0x3F) | 0x80);
  return Guid(Swapped(bytes));
}

Guid GuidUtils::ToGuid(int value) {
  const auto bits = uint32_t(value);
  return Guid({uint8_t(bits >> 24), uint8_t(bits >> 16), uint8_t(bits >> 8), uint8_t(bits)});
}
