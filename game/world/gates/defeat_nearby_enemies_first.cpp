/*
 * Keeps a lock shut until the watch on its spawners reports them cleared, then tells the
 * listeners.
 */
#include "game/world/gates/defeat_nearby_enemies_first.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(GatesInteractionValidator_DefeatNearbyEnemiesFirst);

using Lock = GatesInteractionValidator_DefeatNearbyEnemiesFirst;

void Lock::OnCreated() {
  GatesInteractionValidatorBase::OnCreated();
  _enemies.Cleared.Add(this, &Lock::NotifyCompleted);
}

void Lock::OnFirstFrame() {
  GatesInteractionValidatorBase::OnFirstFrame();
  _enemies.Begin(_spawners).Detach();
}

void Lock::NotifyCompleted() {
  // Set before the event, because Locks and Gates read State() while it's being raised.
  _allDefeated = true;
  FireUpdatedEvent();
}

Task<std::optional<Lock::ValidationMetaData>> Lock::ValidateInternal(Ref<PlayerInteractor>) {
  if (_allDefeated) co_return std::nullopt;
  co_await Wait::NextFrame(this);
  // The base reads State() again after this, so enemies cleared during the waited frame mean no
  // popup.
  co_return ValidationMetaData{LocString("Master", "Defeat Nearby Enemies First")};
}
