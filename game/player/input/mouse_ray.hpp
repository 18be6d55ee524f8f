// What the player sees under the mouse.
#pragma once
#include <optional>

#include "engine/camera/camera.hpp"
#include "engine/physics/collider.hpp"

// Implemented by a component on or above scenery that becomes see-through while it hides somebody.
class ISeeThrough {
 public:
  virtual ~ISeeThrough() = default;
  virtual bool IsTransparent() const = 0;
};

namespace MouseRay {
std::optional<Ray> Current();  // nullopt without a mouse or a camera

// Returns the first visible thing that the ray hits.
std::optional<CastHit> PerformRaycast(Ray ray, LayerMask layers);
bool ShouldIgnore(const Collider& collider);
}  // namespace MouseRay
