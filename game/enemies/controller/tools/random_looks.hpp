// So that no two of a kind look alike.
#pragma once
#include <span>

#include "engine/core/function_ref.hpp"
#include "engine/render/renderer.hpp"
#include "game/core/ranged_float.hpp"

using Renderers = std::vector<Ref<Renderer>>;

namespace RandomLooks {
// Gives each blend shape of the skinned ones a whole weight from 0 to 100, but for those that `keeps` says yes to.
void Shapes(const Renderers& renderers, FunctionRef<bool(int shape, int count)> keeps = nullptr);
void Accessories(std::span<const Ref<SceneObject>> objects);  // each is shown or hidden, at even odds
// Puts one of the materials on all of them, and says which; -1 if there is none.
int Skin(const Renderers& renderers, std::span<const Ptr<Material>> materials);
void Size(Transform& body, RangedFloat factor);  // against the size that it has
void Heading(Transform& body);
}  // namespace RandomLooks
