// A double as an int: its fraction is dropped, what lies beyond the range becomes the nearest int, and NaN 0.
#pragma once
#include <limits>

constexpr int ToInt(double value) {
  using Limits = std::numeric_limits<int>;
  if (value >= Limits::max()) return Limits::max();
  if (value <= Limits::min()) return Limits::min();
  return value == value ? int(value) : 0;
}
