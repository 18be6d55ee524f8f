// A colour that changes with time, or along something.
//
// In files, `[[0, "#ff0000"], [0.2, "#ffff0000"]]` says where its colours lie, from 0 to 1, and
// `{"colors": […], "alphas": [[0, 0.5], [1, 0]], "stepped": true}` changes the alpha at places of its own.
#pragma once
#include <vector>

#include "engine/math/color.hpp"

class DataReader;
class DataWriter;
class JsonNode;

struct Gradient {
  struct ColorKey {
    float Place = 0;
    Color Value;
    friend constexpr bool operator==(const ColorKey&, const ColorKey&) = default;
  };
  struct AlphaKey {
    float Place = 0, Value = 1;
    friend constexpr bool operator==(const AlphaKey&, const AlphaKey&) = default;
  };
  std::vector<ColorKey> Colors;  // white if empty; their alpha is ignored
  std::vector<AlphaKey> Alphas;  // opaque if empty
  bool IsStepped = false;        // each colour holds up to its key, instead of blending into the next

  Gradient() = default;
  Gradient(Color even) : Gradient(even, even) {}
  Gradient(Color start, Color end) : Colors{{0, start}, {1, end}}, Alphas{{0, start.A}, {1, end.A}} {}

  Color At(float place) const;
  friend bool operator==(const Gradient&, const Gradient&) = default;
};
void ReadValue(Gradient& to, const JsonNode& from, DataReader& reader);
void WriteValue(const Gradient& from, DataWriter& writer);
