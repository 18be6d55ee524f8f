/*
 * Copies a tree in two passes. The TreeCopy constructor makes all objects and components and pairs
 * each original with its copy; CopyValues then copies the described fields through that map, so a
 * reference to a part made later in the walk still finds its copy. CloneTree keeps the new root in
 * set-up, which holds back waking, until values, pose and the caller's hook are done.
 */
#include "engine/scene/clone.hpp"

#include "engine/scene/component_life.hpp"
#include "engine/scene/scene.hpp"
#include "engine/scene/tree_copy.hpp"

TreeCopy::TreeCopy(const SceneObject& model, SceneObject* parent, Scene* scene) { _root = &Copy(model, parent, scene); }

SceneObject& TreeCopy::Copy(const SceneObject& model, SceneObject* parent, Scene* scene) {
  auto& copy = *new SceneObject(model.Name, model._transform->Class(), parent, scene);
  copy._active = model._active;
  copy._layer = model._layer;
  copy._components.reserve(model._components.size());
  // Starts at 1 because component 0 is the transform, which the constructor has made from the
  // class passed to it.
  for (size_t i = 1; i < model._components.size(); ++i) copy.Join(model._components[i]->Class().Make(copy));
  _copies.Add(model, copy);
  for (size_t i = 0; i < model._components.size(); ++i) {
    const Component& original = *model._components[i];
    Component& component = *copy._components[i];
    if (!original.Enabled()) component.SetEnabled(false);
    _copies.Add(original, component);
    _components.emplace_back(&original, &component);
  }
  for (Transform* child : model._transform->Children()) Copy(child->Object(), &copy, scene);
  return copy;
}

void TreeCopy::CopyValues() const {
  for (auto& [original, copy] : _components) CopyFields(copy, original, original->DescribedFields(), _copies);
}

void TreeCopy::EndSetUp(SceneObject& root) {
  root._inSetUp = false;
  root._transform->WakeOrSleep();
}

SceneObject& CloneTree(const SceneObject& model, const Place& place, FunctionRef<void(SceneObject&)> beforeWaking) {
  SceneObject* parent = place.HasParent ? &place.Parent->Object() : nullptr;
  Ref<Scene> scene = parent ? parent->InScene() : &Scenes::Active();
  Ref<SceneObject> copy = [&] {
    TreeCopy tree(model, parent, scene.Get());
    TreeCopy::BeginSetUp(tree.Root());
    tree.CopyValues();
    return &tree.Root();
  }();
  if (place.IsPosed) copy->Tf().SetPose(place.Position, place.Rotation);
  try {
    if (beforeWaking) beforeWaking(*copy);
  } catch (...) {
    // The hook may have destroyed the copy before it threw, so the reference is checked first.
    if (copy) copy->DestroyNow();
    throw;
  }
  SceneObject& made = *copy;
  TreeCopy::EndSetUp(made);
  return made;
}
