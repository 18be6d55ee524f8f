/*
 * Looks for reference fields that hold the id of a component or of its object. In a scene it walks
 * the tree below each root; a template has no scene, so the search starts at its topmost
 * transform.
 */
#include "engine/scene/referrers.hpp"

#include "engine/data/counterparts.hpp"
#include "engine/scene/scene.hpp"

static bool HasReferenceTo(const Component& component, SceneObject& tree) {
  bool found = false;
  tree.Walk([&](SceneObject& object) {
    for (Component* other : object.Components()) {
      // Skips the component's own fields, but not those of its siblings on the same object.
      if (found || other == &component) continue;
      for (auto& field : other->DescribedFields().All)
        VisitReferences(field.In(other), *field.Ops, [&](void* reference, const ValueOps&) {
          const uint64_t id = static_cast<const AnyRef*>(reference)->Id;
          found |= id == component.Id() || id == component.Object().Id();
        });
    }
  });
  return found;
}

bool IsReferredTo(const Component& component) {
  if (const Ref<Scene> scene = component.Object().InScene())
    return std::ranges::any_of(scene->Roots(), [&](auto& root) { return HasReferenceTo(component, *root); });
  Transform* top = &component.Tf();
  while (top->Parent()) top = top->Parent();
  return HasReferenceTo(component, top->Object());
}
