// A number that changes with time, level or distance, as content files define it: levels, easings, fades.
//
// In files, `2` is constant, `[[0, 1], [10, 3]]` goes straight from point to point, `[[0, 1, 0, 0], [10, 3, 0, 0]]`
// adds each point's slopes before and after it, and `{"keys": […], "before": "Repeat", "after": "PingPong"}` says how
// the curve continues outside.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/math/vector.hpp"

class DataReader;
class DataWriter;
class JsonNode;

struct CurveKey {
  float Time = 0, Value = 0;
  float SlopeIn = 0, SlopeOut = 0;
  friend constexpr bool operator==(const CurveKey&, const CurveKey&) = default;
};

enum class CurveEnd : uint8_t { Hold, Repeat, PingPong };

struct Curve {
  std::vector<CurveKey> Keys;  // sorted by their times; two keys with the same time make a step
  CurveEnd Before = CurveEnd::Hold, After = CurveEnd::Hold;

  float operator()(float time) const;  // 0 without keys
  float StartTime() const { return Keys.empty() ? 0 : Keys.front().Time; }
  float EndTime() const { return Keys.empty() ? 0 : Keys.back().Time; }

  static Curve Straight(std::span<const Vec2> points);  // x is the time, in ascending order
  static Curve Linear(float startTime, float start, float endTime, float end);
  static Curve Constant(float value, float startTime = 0, float endTime = 1);
  friend bool operator==(const Curve&, const Curve&) = default;
};
void ReadValue(Curve& to, const JsonNode& from, DataReader& reader);
void WriteValue(const Curve& from, DataWriter& writer);
