/*
 * Walks down the scene tree and gathers the meshes and skins that effects may cover.
 */
#include "game/effects/figure_renderers.hpp"

#include "engine/data/types.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"

REGISTER_TYPE(NotOfTheFigure);

void CollectFigureRenderers(const SceneObject& root, std::vector<Ref<Renderer>>& into) {
  // Returning before the children leaves out the whole branch, not just this object.
  if (!root.ActiveSelf() || root.Find<NotOfTheFigure>()) return;
  for (Component* part : root.Components())
    if (part->Alive() && (As<MeshRenderer>(part) || As<SkinnedRenderer>(part))) into.emplace_back(As<Renderer>(part));
  for (const Transform* child : root.Tf().Children()) CollectFigureRenderers(child->Object(), into);
}

bool CanGlow(const Renderer& renderer, float maxWidth) {
  const Vec3 size = renderer.WorldBounds().Size();
  // Height doesn't count: with a limit of 3, something 2 wide and 10 tall may glow, but something
  // 4 deep may not.
  return renderer.Shadows != ShadowCasting::Only && std::max(size.X, size.Z) <= maxWidth;
}
