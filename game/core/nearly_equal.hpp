// Whether two numbers differ by no more than the rounding of a few steps of arithmetic.
#pragma once
#include <algorithm>
#include <cmath>
#include <limits>

inline bool NearlyEqual(float a, float b) {
  constexpr float Share = 1e-6f, Floor = 8 * std::numeric_limits<float>::min();
  return std::abs(a - b) < std::max(Share * std::max(std::abs(a), std::abs(b)), Floor);
}
