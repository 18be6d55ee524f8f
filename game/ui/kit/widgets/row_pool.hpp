// A pool for the rows of a column that is often refilled. Unused rows are kept, keyed by their models.
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "engine/scene/scene_object.hpp"

// Unused rows lie under a hidden child of the owner, and are destroyed with the owner.
class RowPool {
 public:
  explicit RowPool(SceneObject& owner) : _owner(owner) {}

  SceneObject& Take(SceneObject& model, Transform& column);  // returns a visible row, the last child of the column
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
