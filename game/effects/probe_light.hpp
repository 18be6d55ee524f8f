// Darkens what flies up from the ground, such as the dust of steps, as much as the place where it appears is in the
// shade.
#pragma once
#include "engine/math/color.hpp"

namespace ProbeLight {
inline constexpr float Lift = 0.05f;  // metres off the surface
inline constexpr float MinTint = 0.1f;

Color Tint(Vec3 point, Vec3 normal);  // linear; white under open sky and sun
Color Apply(Color color, Color tint);
}  // namespace ProbeLight
