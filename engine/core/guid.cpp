/*
 * Makes identifiers from text, random numbers or hashes, and writes them back as text. Parsing
 * compares the trimmed input with a few patterns, while random and hashed bytes get a version mark
 * before they become a Guid. Each thread has its own random generator, so seeding affects later
 * calls on the same thread alone.
 */
#include "engine/core/guid.hpp"

#include <algorithm>
#include <cstring>
#include <random>

#include "engine/core/guid_seed.hpp"

namespace {
int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}
constexpr bool HyphenBefore(size_t byte) { return byte == 4 || byte == 6 || byte == 8 || byte == 10; }

// The form decides which characters must be digits and which must match exactly; only x may also
// be X. The caller's forms have 32 underscores each, which fill the 16 bytes.
std::optional<std::array<uint8_t, 16>> Read(std::string_view text, std::string_view form) {
  if (text.size() != form.size()) return std::nullopt;
  std::array<uint8_t, 16> bytes{};
  size_t digits = 0;
  for (size_t i = 0; i < form.size(); ++i) {
    if (form[i] == '_') {
      int digit = HexDigit(text[i]);
      if (digit < 0) return std::nullopt;
      uint8_t& byte = bytes[digits++ / 2];
      // The first digit of a pair ends up in the high half: a, then 3, gives 0xA3.
      byte = uint8_t(byte << 4 | digit);
    } else if (text[i] != form[i] && !(form[i] == 'x' && text[i] == 'X')) {
      return std::nullopt;
    }
  }
  return bytes;
}

// Overwrites six bits and leaves the rest: with version 4, byte 6 goes from 0xAB to 0x4B, and byte
// 8 from 0xFF to 0xBF.
std::array<uint8_t, 16> MarkVersion(std::array<uint8_t, 16> bytes, uint8_t version) {
  bytes[6] = uint8_t((bytes[6] & 0x0F) | version << 4);
  bytes[8] = uint8_t((bytes[8] & 0x3F) | 0x80);
  return bytes;
}

std::mt19937_64& SourceOfGuids() {
  static thread_local std::mt19937_64 source = [] {
    std::random_device device;
    std::seed_seq seed{device(), device(), device(), device(), device(), device(), device(), device()};
    return std::mt19937_64(seed);
  }();
  return source;
}
}  // namespace

void SeedNewGuids(uint64_t seed, uint32_t start) {
  std::seed_seq words{uint32_t(seed), uint32_t(seed >> 32), start};
  SourceOfGuids().seed(words);
}

std::optional<Guid> Guid::Parse(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n\v\f";
  // Text of blanks alone becomes empty here, and the npos + 1 below wraps to 0, so it fits no
  // form.
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  text = text.substr(0, text.find_last_not_of(blanks) + 1);

  // An underscore stands for a hexadecimal digit.
  for (std::string_view form : {"________________________________", "________-____-____-____-____________",
                                "{________-____-____-____-____________}", "(________-____-____-____-____________)",
                                "{0x________,0x____,0x____,{0x__,0x__,0x__,0x__,0x__,0x__,0x__,0x__}}"})
    if (auto bytes = Read(text, form)) return Guid(*bytes);
  return std::nullopt;
}

Guid Guid::New() {
  std::mt19937_64& random = SourceOfGuids();
  // Braces evaluate from left to right, so a seeded generator fills the halves in a fixed order.
  uint64_t halves[2] = {random(), random()};
  std::array<uint8_t, 16> bytes;
  std::memcpy(bytes.data(), halves, 16);
  return Guid(MarkVersion(bytes, 4));
}

Guid Guid::FromText(std::string_view any) {
  std::array<uint8_t, 16> bytes{};
  for (size_t half = 0; half < 2; ++half) {  // FNV-1a from two starts, then mixed so that every bit counts
    uint64_t hash = half ? 0x9AE16A3B2F90404Full : 0xCBF29CE484222325ull;
    for (char c : any) hash = (hash ^ uint8_t(c)) * 0x100000001B3ull;
    hash = (hash ^ hash >> 33) * 0xFF51AFD7ED558CCDull;
    hash = (hash ^ hash >> 33) * 0xC4CEB9FE1A85EC53ull;
    hash ^= hash >> 33;
    // Highest byte first, whatever the machine's byte order, so that the same text gives the same
    // bytes everywhere.
    for (size_t i = 0; i < 8; ++i) bytes[half * 8 + i] = uint8_t(hash >> (56 - 8 * i));
  }
  return Guid(MarkVersion(bytes, 8));
}

std::array<char, 36> Guid::Characters() const {
  static constexpr char digits[] = "0123456789abcdef";
  std::array<char, 36> text;
  size_t at = 0;
  for (size_t i = 0; i < 16; ++i) {
    if (HyphenBefore(i)) text[at++] = '-';
    text[at++] = digits[_bytes[i] >> 4];
    text[at++] = digits[_bytes[i] & 15];
  }
  return text;
}

std::string Guid::ToString() const {
  auto characters = Characters();
  return {characters.begin(), characters.end()};
}

std::string Guid::ToDigits() const {
  std::string digits = ToString();
  std::erase(digits, '-');
  return digits;
}

size_t std::hash<Guid>::operator()(const Guid& guid) const noexcept {
  uint64_t halves[2];
  std::memcpy(halves, guid.Bytes().data(), 16);
  // Without the multiplication, every Guid with two equal halves would hash to 0.
  return size_t(halves[0] ^ halves[1] * 0x9E3779B97F4A7C15ull);
}
