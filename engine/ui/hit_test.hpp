// What lies under a point of the screen, and what can be seen there at all.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Camera;
class SceneObject;
class Transform;

struct UiHit {
  SceneObject* Object = nullptr;  // none: no part of the interface
  Camera* ViewCamera = nullptr;
};
UiHit HitTest(Vec2 screen);  // the topmost graphic that catches pointers there

// No group has faded it out. What has been takes neither pointers nor the focus, whatever its groups say.
bool IsSeen(const Transform& what);
