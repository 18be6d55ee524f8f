// Children of objects: cleared away, and found by name.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/scene/transform.hpp"

namespace TransformExtensions {
// Children that pass the filter are detached at once, so that they aren't counted or found among new ones, and are
// destroyed at the end of the frame.
void DestroyAllChild(Transform& parent, FunctionRef<bool(Transform&)> filter = nullptr);

// The first descendant with exactly this name, depth first.
Transform* FindDeepChildD(const Transform& parent, std::string_view name);
}  // namespace TransformExtensions
