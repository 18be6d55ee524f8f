// Bézier curves: smooth paths that start towards their inner points and arrive from them. t goes from 0 to 1.
#pragma once
#include "engine/math/vector.hpp"

template <AVector V> constexpr V Bezier(V start, V middle, V end, float t) {
  return Lerp(Lerp(start, middle, t), Lerp(middle, end, t), t);
}
template <AVector V> constexpr V Bezier(V start, V afterStart, V beforeEnd, V end, float t) {
  return Lerp(Bezier(start, afterStart, beforeEnd, t), Bezier(afterStart, beforeEnd, end, t), t);
}
// The derivative with respect to t.
template <AVector V> constexpr V BezierSlope(V start, V afterStart, V beforeEnd, V end, float t) {
  return Bezier(afterStart - start, beforeEnd - afterStart, end - beforeEnd, t) * 3.f;
}
