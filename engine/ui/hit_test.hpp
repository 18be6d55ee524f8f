// What lies under a point of the screen, and whether something can be seen at all.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Camera;
class SceneObject;
class Transform;

struct UiHit {
  SceneObject* Object = nullptr;  // null: no part of the interface
  Camera* ViewCamera = nullptr;
};
UiHit HitTest(Vec2 screen);  // the topmost graphic that catches pointers there

// Returns false if a UiGroup has faded the object out. Such an object gets neither pointers nor the focus, even if its
// groups are interactable.
bool IsSeen(const Transform& what);
