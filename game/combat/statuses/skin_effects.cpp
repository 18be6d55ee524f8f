/*
 * Finds the renderer on which a body's statuses show, and lets particles come out of it.
 * TryGetSkin asks the equipment first, then the body's own mesh, then a marked child. Spawn loads
 * an effect and hangs a copy below the body. Burst builds on Spawn, but accepts only the skin base
 * that the equipment names, and limits the life of the copy.
 */
#include "game/combat/statuses/skin_effects.hpp"

#include "engine/assets/assets.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/effects/particle_emitter_shape.hpp"
#include "game/items/equipment/i_equipment.hpp"

REGISTER_TYPE(DotParticlesTarget);

namespace {
constexpr double SkinBurstSeconds = 8;

Ref<Renderer> OwnRenderer(const SceneObject& object) {
  // If an object has both kinds of renderer, the skinned one wins.
  if (const auto skinned = object.Find<SkinnedRenderer>()) return skinned;
  return object.Find<MeshRenderer>();
}
}  // namespace

Ref<Renderer> SkinEffects::SkinBaseOf(const SceneObject& body) {
  const auto equipment = body.Find<IEquipment>();
  return equipment ? equipment->SkinBase() : nullptr;
}

Ref<Renderer> SkinEffects::TryGetSkin(const SceneObject& body) {
  if (const auto skin = SkinBaseOf(body)) return skin;
  if (const auto own = OwnRenderer(body)) return own;
  const auto marked = body.FindBelow<DotParticlesTarget>();
  return marked ? OwnRenderer(marked->Object()) : nullptr;
}

Task<Ref<SceneObject>> SkinEffects::Spawn(std::string address, Ref<SceneObject> body, Ref<Renderer> skin) {
  const Ptr<Template> effect = co_await Assets::Load<Template>(address).Wait();
  if (!body || !skin) co_return nullptr;
  co_return &Clone(effect->Root(), Place::Under(body->Tf()), [&](SceneObject& copy) {
    copy.SetLayer(Layers::Index("player"), true);
    ParticleEmitterShape::EmitAllFrom(copy, skin);
  });
}

Task<Ref<SceneObject>> SkinEffects::Burst(std::string address, Ref<SceneObject> body) {
  const Ref<Renderer> skin = SkinBaseOf(*body);
  if (!skin) co_return nullptr;
  const Ref<SceneObject> copy = co_await Spawn(std::move(address), body, skin);
  if (!copy) co_return nullptr;
  // Possible only now, since it divides the scale of a copy that already hangs below the body.
  KeepPrefabScale(copy->Tf(), body->Tf());
  copy->Destroy(SkinBurstSeconds);
  co_return copy;
}

void SkinEffects::KeepPrefabScale(Transform& spawned, const Transform& parent) {
  // Under a parent scaled to 2, a local scale of 1 becomes 0.5, which looks like 1 again. A parent
  // axis near 0 counts as 1, to avoid a division by zero.
  auto orOne = [](float scale) { return std::abs(scale) < 1e-6f ? 1 : scale; };
  const Vec3 scale = parent.Scale();
  spawned.SetLocalScale(spawned.LocalScale() / Vec3{orOne(scale.X), orOne(scale.Y), orOne(scale.Z)});
}
