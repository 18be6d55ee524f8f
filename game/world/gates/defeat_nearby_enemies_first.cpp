#include "game/world/gates/defeat_nearby_enemies_first.hpp"

#include "engine/data/types.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

REGISTER_TYPE(GatesInteractionValidator_DefeatNearbyEnemiesFirst);

namespace {
using Lock = GatesInteractionValidator_DefeatNearbyEnemiesFirst;
constexpr int FramesForSpawnersToBegin = 3;
}  // namespace

void Lock::OnFirstFrame() {
  GatesInteractionValidatorBase::OnFirstFrame();
  WatchSpawners().Detach();
}

Task<> Lock::WatchSpawners() {
  for (int i = 0; i < FramesForSpawnersToBegin; ++i) co_await Wait::NextFrame(this);
  for (auto spawner : _spawners) {
    if (!spawner) continue;
    spawner->Spawned.Add(this, &Lock::Track);
    if (spawner->IsCompleted && spawner->SpawnedInstance) Track(*spawner->SpawnedInstance);  // it was quicker
  }
  Check();
}

void Lock::Track(SceneObject& spawned) {
  auto health = spawned.Find<Health>();
  if (!health) return;
  _health.push_back(health);
  health->Death.Add(this, [this](const DamageTakenEventArgs&) { Check(); });
}

void Lock::Check() {
  const bool anyAlive = std::ranges::any_of(_health, [](auto health) { return health && health->Value() >= 1; });
  const bool anyToCome = std::ranges::any_of(_spawners, [](auto spawner) { return spawner && !spawner->IsCompleted; });
  if (!anyAlive && !anyToCome) NotifyCompleted();
}

void Lock::NotifyCompleted() {
  _allDefeated = true;
  FireUpdatedEvent();
}

Task<std::optional<Lock::ValidationMetaData>> Lock::ValidateInternal(Ref<PlayerInteractor>) {
  if (_allDefeated) co_return std::nullopt;
  co_await Wait::NextFrame(this);
  co_return ValidationMetaData{LocString("Master", "Defeat Nearby Enemies First")};
}
