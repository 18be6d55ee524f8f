// A colour with 0 to 1 per channel, as seen on screen (sRGB), not multiplied by its alpha.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/math/vector.hpp"

// The channels aren't clamped, so sums and products may leave the range from 0 to 1; ToString and
// Color32 clamp them.
struct Color {
  float R = 1, G = 1, B = 1, A = 1;
  static const Color White, Black, Clear;

  static std::optional<Color> Parse(std::string_view text);  // "#rgb", "#rrggbb", "#rrggbbaa"
  static constexpr Color FromBytes(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) {
    return {float(r) / 255, float(g) / 255, float(b) / 255, float(a) / 255};
  }
  std::string ToString() const;  // "#rrggbbaa"
  constexpr Color WithAlpha(float a) const { return {R, G, B, a}; }
  friend constexpr bool operator==(Color, Color) = default;
};
// Defined out here because the struct is still incomplete inside its own braces, where a constexpr
// member of its type isn't allowed.
inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0};

constexpr Color operator+(Color a, Color b) { return {a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A}; }
constexpr Color operator*(Color a, Color b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
// Scales the alpha as well; WithAlpha can put the old one back.
constexpr Color operator*(Color a, float k) { return {a.R * k, a.G * k, a.B * k, a.A * k}; }
constexpr Color LerpUnclamped(Color a, Color b, float t) { return a * (1 - t) + b * t; }
constexpr Color Lerp(Color a, Color b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

// Converts from and to Color implicitly. Coming from Color it loses what lies outside 0 to 1 and
// what is finer than 1 / 255.
struct Color32 {  // for vertices and pixels
  uint8_t R = 255, G = 255, B = 255, A = 255;
  constexpr Color32() = default;
  constexpr Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : R(r), G(g), B(b), A(a) {}
  constexpr Color32(Color c) : R(Byte(c.R)), G(Byte(c.G)), B(Byte(c.B)), A(Byte(c.A)) {}
  constexpr operator Color() const { return Color::FromBytes(R, G, B, A); }
  friend constexpr bool operator==(Color32, Color32) = default;

 private:
  // Adding 0.5 before the cut rounds to the nearest byte: 0.5 gives 127.5 + 0.5 = 128. It also
  // keeps a byte that went through FromBytes from dropping by one.
  static constexpr uint8_t Byte(float value) { return uint8_t(Clamp01(value) * 255 + 0.5f); }
};
