// Between the screen and things in the world, for overlays and for cameras.
#pragma once
#include <optional>

#include "engine/scene/transform.hpp"

class Camera;

// Pixels count from the lower left corner of the screen. Without a camera the world is that of overlay canvases, whose
// units are pixels.
namespace ScreenSpace {
Vec2 Of(Vec3 world, const Camera* camera);
std::optional<Vec2> ToPlane(const Transform& plane, Vec2 screen, const Camera* camera);  // where z is 0; none beside it
}  // namespace ScreenSpace
