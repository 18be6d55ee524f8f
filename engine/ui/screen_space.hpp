// Converts between points on the screen and in the world, for cameras and for overlay canvases.
#pragma once
#include <optional>

#include "engine/scene/transform.hpp"

class Camera;

// Points on the screen are in pixels from its lower left corner. `camera` is null for overlay canvases, where a world
// unit is a pixel.
namespace ScreenSpace {
Vec2 Of(Vec3 world, const Camera* camera);
// Returns the point of the plane, in its own x and y, that is seen at this place of the screen, or nullopt.
std::optional<Vec2> ToPlane(const Transform& plane, Vec2 screen, const Camera* camera);
}  // namespace ScreenSpace
