// A range of numbers, and random values from it.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/core/random.hpp"

class DataReader;
class DataWriter;
class JsonNode;

struct RangedFloat {
  float MinValue = 0, MaxValue = 0;  // sorted by the constructors, but not when read from a file

  constexpr RangedFloat() = default;
  constexpr RangedFloat(float both) : RangedFloat(both, both) {}
  constexpr RangedFloat(float a, float b) : MinValue(std::min(a, b)), MaxValue(std::max(a, b)) {}

  constexpr float RangeLength() const { return MaxValue - MinValue; }
  constexpr float Middle() const { return (MaxValue + MinValue) * 0.5f; }
  constexpr float Lerp(float t) const { return ::Lerp(MinValue, MaxValue, t); }
  constexpr bool Contains(float value) const { return MinValue <= value && value <= MaxValue; }

  // A random value in the range, from the stream or, if that is null, from the global generator. `remap` changes the
  // distribution: it gets a number from 0 to 1 and returns the value's position in the range, again from 0 to 1.
  float GetRandom(RandomStream* rnd = nullptr, FunctionRef<float(float)> remap = nullptr) const;
  int GetRandomInt(RandomStream* rnd = nullptr, FunctionRef<float(float)> remap = nullptr) const {
    return RoundToInt(GetRandom(rnd, remap));
  }

  friend constexpr RangedFloat operator*(RangedFloat range, float scaler) {
    return {range.MinValue * scaler, range.MaxValue * scaler};
  }
  friend constexpr bool operator==(RangedFloat, RangedFloat) = default;
};
void ReadValue(RangedFloat& to, const JsonNode& from, DataReader& reader);  // [min, max], or one number for both
void WriteValue(const RangedFloat& from, DataWriter& writer);
