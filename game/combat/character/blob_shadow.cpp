/*
 * Puts a spot under a living character and takes it away again as the setting, death or revival
 * demands. The constructor hooks these events to FollowSetting and Remove, which share _shadow,
 * the one spot at a time. A bearer that is dead at construction gets no hooks.
 */
#include "game/combat/character/blob_shadow.hpp"

#include "engine/assets/assets.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

BlobShadow::BlobShadow(HealthBase& bearer, bool goesAtDeath, const Entity* whole) : Entity(whole), _bearer(&bearer) {
  if (!bearer.IsAlive()) return;
  if (goesAtDeath) bearer.Death.Add(this, [this](const DamageTakenEventArgs&) { Remove(); });
  bearer.Restored.Add(this, [this](HealthBase&) { return FollowSetting(); });  // as when the hero comes back to life
  Facade::Storage->SharedStorage->Settings.ShadowsQualityV3.ValueChanged.Add(
      this, [this](const auto&) { return FollowSetting(); });
  FollowSetting().Detach();
}

bool BlobShadow::IsWanted() {
  return Facade::Storage->SharedStorage->Settings.ShadowsQualityV3.Value() == ShadowsQuality::ShadowsBlob;
}

Task<> BlobShadow::FollowSetting() {
  if (!_bearer || !_bearer->IsAlive()) co_return;
  if (!IsWanted()) {
    Remove();
    co_return;
  }
  const Ptr<Template> model = co_await Assets::Load<Template>("blob-shadow").Wait();
  // During the load the bearer may have vanished, the setting may have changed, or another call
  // may have made the shadow.
  if (!_bearer || _shadow || !IsWanted()) co_return;
  const Ref<SceneObject> shadow = _shadow = &Clone(model->Root(), Place::Under(_bearer->Tf()));

  co_await Wait::NextFrame(shadow);  // a spawner may still scale the character
  const Vec3 scale = shadow->Tf().Scale();
  // Cancels the scale: 2 becomes a local 0.5. A 0 can't be inverted.
  if (scale.X > 0 && scale.Y > 0 && scale.Z > 0) shadow->Tf().SetLocalScale(Vec3::One / scale);
}

void BlobShadow::Remove() {
  if (const auto shadow = std::exchange(_shadow, nullptr)) shadow->Destroy();
}
