/*
 * Copies a template at once or spawns an asset by address in a coroutine, and schedules the copy's
 * destruction so that no caller has to clean up.
 */
#include "game/combat/feedback/effects.hpp"

#include "engine/assets/assets.hpp"

Ref<SceneObject> Effects::Play(Ref<Template> effect, const Pose& at, double lifetime, Transform* parent) {
  if (!effect) return nullptr;
  SceneObject& copy = Clone(effect->Root(), Place::At(at.Position, at.Rotation, parent));
  copy.Destroy(lifetime);
  return &copy;
}

Task<Ref<SceneObject>> Effects::Play(std::string address, Pose at, double lifetime) {
  Ref<SceneObject> copy = co_await Assets::Spawn(std::move(address), Place::At(at.Position, at.Rotation));
  if (copy) copy->Destroy(lifetime);
  co_return copy;
}
