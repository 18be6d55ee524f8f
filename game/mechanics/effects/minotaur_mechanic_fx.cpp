/*
 * Plays a sound or clones an effect's template without making the caller wait. The public
 * functions sort out empty references and missing parents and choose the place; Spawn(), a
 * detached coroutine, then loads the template, clones it and sets its end.
 */
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"

namespace {
// `skin` is the renderer for particles that rise from a surface.
Task<> Spawn(AssetRef<Template> effect, Place place, double lifetime, Ref<Renderer> skin = nullptr) {
  const Ptr<Template> model = co_await effect.Load().ReleaseWithScene().Wait();
  // The parent may have been destroyed while the template was loading.
  if (place.ParentHasGone()) co_return;
  SceneObject& copy = Clone(model->Root(), place, [&](SceneObject& made) {
    if (!skin) return;
    for (const auto particles : made.FindAllBelow<ParticleSystem>(true)) particles->Shape.Source = skin;
  });
  // The time counts from the cloning, so loading takes nothing off it.
  if (lifetime > 0) copy.Destroy(lifetime);
}
}  // namespace

void MinotaurMechanicFx::PlaySfx(const AssetRef<AudioEffect>& sound, Vec3 position, float volume) {
  if (sound.IsSet()) SoundManager::PlaySfx(sound, position, false, volume).Detach();
}

void MinotaurMechanicFx::SpawnVfx(const AssetRef<Template>& effect, const Pose& at, double lifetime) {
  if (effect.IsSet()) Spawn(effect, Place::At(at.Position, at.Rotation), lifetime).Detach();
}

void MinotaurMechanicFx::SpawnVfx(const AssetRef<Template>& effect, Ref<Transform> parent, double lifetime) {
  if (effect.IsSet() && parent) Spawn(effect, Place::Under(*parent), lifetime).Detach();
}

void MinotaurMechanicFx::SpawnSkinVfx(const AssetRef<Template>& effect, Ref<Player> hero, double lifetime) {
  // If SkinBase() is null, the particles keep the shape source of the template.
  if (effect.IsSet() && hero) Spawn(effect, Place::Under(hero->Tf()), lifetime, hero->Equipment().SkinBase()).Detach();
}
