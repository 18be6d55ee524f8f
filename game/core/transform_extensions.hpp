// Destroys an object's children, and finds descendants by name.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/scene/transform.hpp"

namespace TransformExtensions {
// Destroys the children that pass the filter, by default all, at the end of the frame. Detaches them at once, so that
// they aren't counted or found among new ones.
void DestroyAllChild(Transform& parent, FunctionRef<bool(Transform&)> filter = nullptr);

// The first descendant with exactly this name, depth first.
Transform* FindDeepChildD(const Transform& parent, std::string_view name);
}  // namespace TransformExtensions
