// A colour that differs from particle to particle, or changes with time.
//
// In files: `"#ffcc33"`; `["#ffcc33", "#ff9900"]` for a random colour between two; `[[0, "#ffffff"], [1, "#ffffff00"]]`
// for a gradient; `{"low": …, "high": …}` for a random colour between two gradients; `{"anyOf": …}` for a random colour
// of one gradient.
#pragma once
#include "engine/math/gradient.hpp"

enum class ParticleColorMode : uint8_t { Color, Gradient, BetweenColors, BetweenGradients, AnyOfGradient };

struct ParticleColor {
  ParticleColorMode Mode = ParticleColorMode::Color;
  Color Min, Max;      // a single colour is stored in Max
  Gradient Low, High;  // a single gradient is stored in High

  ParticleColor() = default;
  ParticleColor(Color color) : Min(color), Max(color) {}
  ParticleColor(Color min, Color max) : Mode(ParticleColorMode::BetweenColors), Min(min), Max(max) {}
  ParticleColor(Gradient gradient) : Mode(ParticleColorMode::Gradient), High(std::move(gradient)) {}
  ParticleColor(Gradient low, Gradient high)
      : Mode(ParticleColorMode::BetweenGradients), Low(std::move(low)), High(std::move(high)) {}
  static ParticleColor AnyOf(Gradient gradient) {
    ParticleColor any(std::move(gradient));
    any.Mode = ParticleColorMode::AnyOfGradient;
    return any;
  }

  Color At(float time, float chance) const;  // both from 0 to 1; chance is the particle's random number
  friend bool operator==(const ParticleColor&, const ParticleColor&) = default;
};
void ReadValue(ParticleColor& to, const JsonNode& from, DataReader& reader);
void WriteValue(const ParticleColor& from, DataWriter& writer);
