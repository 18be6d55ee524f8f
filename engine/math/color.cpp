/*
 * Converts colours from and to hexadecimal text; parsing packs the channels into one number, red
 * highest, and takes them out by shifting.
 */
#include "engine/math/color.hpp"

#include <fmt/format.h>

#include <charconv>

std::optional<Color> Color::Parse(std::string_view text) {
  if (text.empty() || text[0] != '#') return std::nullopt;
  text.remove_prefix(1);
  uint32_t bits = 0;
  // Parsing stops at the first character that isn't a digit, so the end must be compared as well.
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  // Times 17 doubles a digit: 8 becomes 136, which is 88 in hexadecimal.
  if (text.size() == 3)
    return FromBytes(uint8_t((bits >> 8 & 15) * 17), uint8_t((bits >> 4 & 15) * 17), uint8_t((bits & 15) * 17));
  if (text.size() == 6)
    bits = bits << 8 | 255;
  else if (text.size() != 8)
    return std::nullopt;
  return FromBytes(uint8_t(bits >> 24), uint8_t(bits >> 16), uint8_t(bits >> 8), uint8_t(bits));
}

std::string Color::ToString() const {
  auto byte = [](float v) { return RoundToInt(Clamp01(v) * 255); };
  return fmt::format("#{:02x}{:02x}{:02x}{:02x}", byte(R), byte(G), byte(B), byte(A));
}
