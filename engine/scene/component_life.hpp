// When components wake, run and are destroyed:
//
// - A tree wakes in two walks, depth first: all OnCreated callbacks, then all OnEnabled.
// - A tree is destroyed in two walks as well: all OnDisabled callbacks, then all OnDestroyed with the undo steps. Until
//   both are done every reference into the tree still works; then all of them become null at once.
// - Callbacks may switch off, move or destroy anything, so each component is checked again before it is called.
#pragma once
#include <span>

#include "engine/scene/scene_object.hpp"

class ComponentLife {
 public:
  static void Activate(std::span<SceneObject* const> roots);  // wakes these trees, except for what is switched off
  static void Deactivate(SceneObject& root);
  static void Destroy(std::span<SceneObject* const> roots);  // runs their last callbacks, then deletes the trees
  static void Destroy(Component& component);

  static void Created(Component& component);  // wakes a new component if its object is active
  static void SwitchChanged(Component& component);

  static void DestroyLater(Entity& what, double delay);
  static void DestroyMarked();

 private:
  static bool MayRun(const Component& component);
  static void Start(Component& component);
  static void Stop(Component& component);
};
