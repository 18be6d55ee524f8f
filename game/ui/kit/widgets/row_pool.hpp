// Rows of a column that is often filled anew, kept by their models for the next time.
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "engine/scene/scene_object.hpp"

// Idle rows lie under a hidden child of the owner, and go with him.
class RowPool {
 public:
  explicit RowPool(SceneObject& owner) : _owner(owner) {}

  SceneObject& Take(SceneObject& model, Transform& column);  // shown, as the last child
  void ReturnAll();
  Transform& Root();

 private:
  struct Taken {
    Ref<SceneObject> Row, Model;
  };
  SceneObject& _owner;
  Ref<Transform> _root;
  Table<Ref<SceneObject>, std::vector<Ref<SceneObject>>> _idle;
  std::vector<Taken> _taken;
};
