// What lies under a point of the screen.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Camera;
class SceneObject;

struct UiHit {
  SceneObject* Object = nullptr;  // none: no part of the interface
  Camera* ViewCamera = nullptr;
};
UiHit HitTest(Vec2 screen);  // the topmost graphic that catches pointers there
