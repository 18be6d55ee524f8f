// When components wake, work and go. Only this file and component_life.cpp know the rules:
//
// - A tree wakes in two walks, depth first: all created callbacks, then all enabled ones.
// - A dying tree is left in two walks as well: all disabled callbacks, then all destroyed ones with the undo steps.
// Every
//   reference into it still works; then all of it dies at one moment.
// - Whatever callbacks change meanwhile (they may switch off, move or destroy anything) is looked at afresh each time.
#pragma once
#include <span>

#include "engine/scene/scene_object.hpp"

class ComponentLife {
 public:
  static void Activate(std::span<SceneObject* const> roots);  // those that can be active now
  static void Deactivate(SceneObject& root);
  static void Destroy(std::span<SceneObject* const> roots);  // callbacks, death, memory
  static void Destroy(Component& component);

  static void Created(Component& component);  // one that was added to an active object
  static void SwitchChanged(Component& component);

  static void DestroyLater(Entity& what, double delay);
  static void DestroyMarked();

 private:
  static bool MayRun(const Component& component);
  static void Start(Component& component);
  static void Stop(Component& component);
};
