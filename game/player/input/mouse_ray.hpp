// What the player sees under the mouse.
#pragma once
#include <optional>

#include "engine/camera/camera.hpp"
#include "engine/physics/collider.hpp"

// On or above scenery that fades while it hides the hero.
class ISeeThrough {
 public:
  virtual ~ISeeThrough() = default;
  virtual bool IsTransparent() const = 0;
};

namespace MouseRay {
std::optional<Ray> Current();  // none without a mouse or a camera

// The first thing in its way that can be seen.
std::optional<CastHit> PerformRaycast(Ray ray, LayerMask layers);
bool ShouldIgnore(const Collider& collider);
}  // namespace MouseRay
