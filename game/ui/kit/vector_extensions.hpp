// Places of the interface as the save keeps them, and back.
#pragma once
#include "engine/math/vector.hpp"

inline Vec2Int ToV2Int(Vec2 vector) { return {RoundToInt(vector.X), RoundToInt(vector.Y)}; }  // halves go to the even
constexpr Vec2 ToV2(Vec2Int vector) { return {float(vector.X), float(vector.Y)}; }
