// Copies a tree of objects in two steps: first all objects and components are created, then CopyValues copies their
// fields.
#pragma once
#include <vector>

#include "engine/data/counterparts.hpp"
#include "engine/scene/scene_object.hpp"

class TreeCopy {
 public:
  TreeCopy(const SceneObject& model, SceneObject* parent, Scene* scene);

  SceneObject& Root() const { return *_root; }
  void CopyValues() const;
  template <class T> T* Of(const T& original) const {  // null if the original isn't in the tree
    auto* copy = _copies.Of(original);
    return copy ? const_cast<T*>(static_cast<const T*>(copy)) : nullptr;
  }

  // Between these two calls, `root` and the objects below it don't wake, even if they are switched on.
  static void BeginSetUp(SceneObject& root) { root._inSetUp = true; }
  static void EndSetUp(SceneObject& root);

 private:
  SceneObject& Copy(const SceneObject& model, SceneObject* parent, Scene* scene);
  Counterparts _copies;
  std::vector<std::pair<const Component*, Component*>> _components;
  SceneObject* _root;
};
