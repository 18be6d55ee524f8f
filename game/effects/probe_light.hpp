// Darkens things that no shader lights, such as dust and splashes, as much as the place where they appear is in the
// shade.
#pragma once
#include "engine/math/color.hpp"

namespace ProbeLight {
inline constexpr float Lift = 0.05f;  // metres off the surface
inline constexpr float MinTint = 0.1f;

Color Tint(Vec3 point, Vec3 normal);  // linear; white under open sky and sun
Color Apply(Color color, Color tint);
}  // namespace ProbeLight
