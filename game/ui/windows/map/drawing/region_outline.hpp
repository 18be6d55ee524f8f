// The borders of regions, as a hand would draw them. All outlines run anticlockwise, in metres.
#pragma once
#include <span>
#include <vector>

#include "engine/math/bounds.hpp"

class Landform;

namespace RegionOutline {
// Returns the outline of the largest piece of dry land in these rectangles. Neighbouring regions share their border.
std::vector<Vec2> OfLand(const Landform& land, std::span<const Rect> squares);
std::vector<Vec2> Rounded(std::vector<Vec2> corners);
Vec2 Heart(std::span<const Vec2> outline);  // its centre of gravity
}  // namespace RegionOutline
