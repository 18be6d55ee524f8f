// Converts positions in the interface to the integers that the save keeps, and back.
#pragma once
#include "engine/math/vector.hpp"

inline Vec2Int ToV2Int(Vec2 vector) { return {RoundToInt(vector.X), RoundToInt(vector.Y)}; }  // rounds halves to even
constexpr Vec2 ToV2(Vec2Int vector) { return {float(vector.X), float(vector.Y)}; }
