// Copies of objects: from templates, which never wake, and from live ones.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/scene/scene_object.hpp"

// Where a copy goes. Without more, it becomes a root of the active scene and keeps the model's pose.
struct Place {
  static Place Under(Transform& parent) { return {.Parent = &parent, .HasParent = true}; }  // the pose is local there
  static Place At(Vec3 position, Quat rotation = {}, Transform* parent = nullptr) {         // the pose is of the world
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

// Copies the tree of an object, or of a component's object, and returns the copy's own T. The copy takes over what its
// classes describe; references into the tree lead to the copy. It is active if the model is: then it has woken when
// this returns, after `beforeWaking` could set it up.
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
