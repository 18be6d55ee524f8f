/*
 * Walks the children of a transform, either to detach and destroy those that pass a filter or to
 * search all levels below by name.
 */
#include "game/core/transform_extensions.hpp"

#include "engine/scene/scene_object.hpp"

void TransformExtensions::DestroyAllChild(Transform& parent, FunctionRef<bool(Transform&)> filter) {
  for (size_t i = 0; i < parent.Children().size();) {
    Transform& child = *parent.Children()[i];
    if (filter && !filter(child)) {
      // The index advances only past a child that stays, because detaching one puts the next at i.
      ++i;
      continue;
    }
    child.SetParent(nullptr, Keep::World);
    child.Object().Destroy();
  }
}

Transform* TransformExtensions::FindDeepChildD(const Transform& parent, std::string_view name) {
  for (Transform* child : parent.Children()) {
    if (child->Object().Name == name) return child;
    if (auto* deeper = FindDeepChildD(*child, name)) return deeper;
  }
  return nullptr;
}
