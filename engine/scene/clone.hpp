// Copies objects: templates, which never wake, and live objects.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/scene/scene_object.hpp"

// Where a copy is placed. By default it becomes a root of the active scene, with the local pose of the original.
struct Place {
  static Place Under(Transform& parent) { return {.Parent = &parent, .HasParent = true}; }  // keeps the local pose
  static Place At(Vec3 position, Quat rotation = {}, Transform* parent = nullptr) {         // in world space
    return {
        .Parent = parent, .HasParent = parent != nullptr, .Position = position, .Rotation = rotation, .IsPosed = true};
  }
  bool ParentHasGone() const { return HasParent && !Parent; }

  Ref<Transform> Parent;
  bool HasParent = false;
  Vec3 Position;
  Quat Rotation;
  bool IsPosed = false;
};

SceneObject& CloneTree(const SceneObject& model, const Place& place, FunctionRef<void(SceneObject&)> beforeWaking);

// Copies an object with all objects below it, and returns the copy. For a component, copies its object and returns the
// copied component. Fields that components describe are copied; references within the tree point to the copies.
// `beforeWaking` can change the copy before it wakes. The copy has woken when this returns, if the original is switched
// on and the new parent is active.
template <class T> T& Clone(const T& model, const Place& place = {}, std::type_identity_t<FunctionRef<void(T&)>> beforeWaking = {}) {
  if constexpr (std::is_same_v<T, SceneObject>) {
    return CloneTree(model, place, beforeWaking);
  } else {
    const SceneObject& object = model.Object();
    const size_t index = size_t(std::ranges::find(object.Components(), &model) - object.Components().begin());
    auto partOf = [&](SceneObject& copy) -> T& { return static_cast<T&>(*copy.Components()[index]); };
    auto setUp = [&](SceneObject& copy) {
      if (beforeWaking) beforeWaking(partOf(copy));
    };
    return partOf(CloneTree(object, place, setUp));
  }
}
