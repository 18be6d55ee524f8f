// The two steps of copying a tree: first all objects and components are there, then they get their values.
#pragma once
#include <vector>

#include "engine/data/counterparts.hpp"
#include "engine/scene/scene_object.hpp"

class TreeCopy {
 public:
  // Asleep until the root's set-up ends.
  TreeCopy(const SceneObject& model, SceneObject* parent, Scene* scene);

  SceneObject& Root() const { return *_root; }
  void CopyValues() const;
  template <class T> T* Of(const T& original) const {  // none for what isn't in the tree
    auto* copy = _copies.Of(original);
    return copy ? const_cast<T*>(static_cast<const T*>(copy)) : nullptr;
  }

  static void EndSetUp(SceneObject& root);  // wakes it if it can be active

 private:
  SceneObject& Copy(const SceneObject& model, SceneObject* parent, Scene* scene);
  Counterparts _copies;
  std::vector<std::pair<const Component*, Component*>> _components;
  SceneObject* _root;
};
