#include "game/economy/resources/resource_object_spawner.hpp"

#include "game/combat/health/health.hpp"
#include "game/economy/resources/resource_spot_catalog.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/props/non_health_killable.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

REGISTER_TYPE(ResourceObjectSpawnerData);
REGISTER_TYPE(ResourceObjectSpawner);

ResourceCycleSettings ResourceTiming::ResourceCycleSettings() const {
  return {CycleDuration, RestDuration, CountFactor.MinValue, CountFactor.MaxValue};
}

void ResourceTiming::Describe(Fields& f) {
  f("cycleDuration", CycleDuration);
  f("restDuration", RestDuration);
  f("countFactor", CountFactor);
}

void ResourceLooks::Describe(Fields& f) {
  f("template", Template);
  f("inactiveTemplate", InactiveTemplate);
}

void ResourceObjectSpawnerData::Describe(Fields& f) {
  Looks.Describe(f);
  Timing.Describe(f);
}

const AssetRef<Template>& ResourceObjectSpawner::Template() const {
  return _settings && _settings->Looks.Template.IsSet() ? _settings->Looks.Template : _looks.Template;
}

const AssetRef<Template>& ResourceObjectSpawner::InactiveTemplate() const {
  const bool isShared = _settings && _settings->Looks.InactiveTemplate.IsSet();
  return isShared ? _settings->Looks.InactiveTemplate : _looks.InactiveTemplate;
}

TimerObjectState& ResourceObjectSpawner::State() const {
  return Facade::Storage->CurrentCharacterStorage().Progress.TimerObjectStates[_guid];
}

std::string ResourceObjectSpawner::PoolKeyOf(Ref<ResourceSpotCatalog> catalog) const {
  if (!_settings) return _looks.Template.Key();
  const auto listed = catalog ? catalog->PoolKeyOf(*_settings) : std::nullopt;
  return listed.value_or(_settings->AssetName());
}

Task<> ResourceObjectSpawner::ShowAsync() {
  constexpr RangedFloat SecondsToAppear{1, 3};
  const ::ResourceCycleSettings settings = Timing().ResourceCycleSettings();
  if (settings.Cycle <= TimeSpan()) {
    Log::Warning(this, "{}: the cycle duration is zero, so the resource never shows", Object().Name);
    co_return;
  }
  const Ptr<ResourceSpotCatalog> catalog = co_await ResourceSpotCatalog::LoadAsync();
  if (!Alive()) co_return;

  const std::string poolKey = PoolKeyOf(catalog);
  const auto pool = catalog ? catalog->PoolOf(poolKey) : ResourceCycle::Pool();
  const DateTime now = Facade::DateTimeProvider->UtcNow();
  if (!ResourceCycle::IsAvailable(_guid, pool, settings, poolKey, now, State().HarvestedUntil)) {
    co_await SpawnAsync(InactiveTemplate());
    co_return;
  }
  co_await Wait::Seconds(SecondsToAppear.GetRandom(), this);
  if (const auto resource = co_await SpawnAsync(Template())) WatchHarvest(*resource);
}

Task<Ref<SceneObject>> ResourceObjectSpawner::SpawnAsync(AssetRef<::Template> model) {
  if (!model.IsSet()) co_return nullptr;
  const auto spawned = co_await Assets::Spawn(model.Key(), Place::At(Tf().Position(), Tf().Rotation(), &Tf()));
  if (spawned) spawned->Tf().SetLocalScale(Vec3::One);
  co_return spawned;
}

void ResourceObjectSpawner::WatchHarvest(SceneObject& resource) {
  if (auto health = resource.Find<Health>()) health->Death.Add(this, [this](const auto&) { Harvest(); });
  if (auto killable = resource.Find<INonHealthKillable>()) killable->Killed.Add(this, [this](auto&) { Harvest(); });
  if (auto pickUp = resource.Find<InteractablePickUp>()) pickUp->Interacted.Add(this, &ResourceObjectSpawner::Harvest);
}

void ResourceObjectSpawner::Harvest() {
  State().HarvestedUntil = ResourceCycle::HarvestedUntil(Facade::DateTimeProvider->UtcNow(), Timing().CycleDuration);
}

void ResourceObjectSpawner::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("settings", _settings);
  _looks.Describe(f);
  _timing.Describe(f);
}
