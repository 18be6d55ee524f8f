// Children of objects: cleared away, and found by name.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/scene/transform.hpp"

namespace TransformExtensions {
// Those that pass the filter leave at once, so that new children can be counted and found, and die with the frame.
void DestroyAllChild(Transform& parent, FunctionRef<bool(Transform&)> filter = nullptr);

// The first below with just this name: a child's whole tree comes before its next sibling.
Transform* FindDeepChildD(const Transform& parent, std::string_view name);
}  // namespace TransformExtensions
