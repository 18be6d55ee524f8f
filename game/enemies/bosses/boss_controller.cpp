#include "game/enemies/bosses/boss_controller.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(IBossOverlayData);

bool BossController::IsAlive() const { return _health && _health->IsAlive(); }

// Subscribes to the death before the base class does, so that banner and music are notified before OnDeath runs.
void BossController::OnCreated() {
  _ai->Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { Death.RaiseGuarded(); });
  EnemyController::OnCreated();
}

void BossController::OnDeath(const DamageTakenEventArgs& death) {
  TellOfDeath();
  EnemyController::OnDeath(death);
}

void BossController::TellOfDeath() {
  _identity.Unlock();
  _identity.Report();
}

void BossController::Describe(Fields& f) {
  EnemyController::Describe(f);
  _identity.Describe(f);
}
