// Random looks, so that the enemies of a kind don't all look alike.
#pragma once
#include <span>

#include "engine/core/function_ref.hpp"
#include "engine/render/renderer.hpp"
#include "game/core/ranged_float.hpp"

using Renderers = std::vector<Ref<Renderer>>;

namespace RandomLooks {
// Sets each blend shape of the skinned renderers to a random integer from 0 to 100, unless `keeps` returns true for it.
void Shapes(const Renderers& renderers, FunctionRef<bool(int shape, int count)> keeps = nullptr);
void Accessories(std::span<const Ref<SceneObject>> objects);  // each is shown or hidden, at even odds
// Puts a random one of the materials on all renderers and returns its index, or -1 if there are no materials.
int Skin(const Renderers& renderers, std::span<const Ptr<Material>> materials);
void Size(Transform& body, RangedFloat factor);  // multiplies its current size
void Heading(Transform& body);
}  // namespace RandomLooks
