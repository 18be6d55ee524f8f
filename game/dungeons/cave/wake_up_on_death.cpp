#include "game/dungeons/cave/wake_up_on_death.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/combat/health/health.hpp"

REGISTER_TYPE(WakeUpOnDeath);

void WakeUpOnDeath::OnCreated() {
  if (!_health) return;  // the thing was broken before its room was loaded again
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) {
    for (const auto& body : _toWakeUp)
      if (body) body->Wake();
  });
}

void WakeUpOnDeath::Describe(Fields& f) {
  f("health", _health, Fill::Required);
  f("toWakeUp", _toWakeUp);
}
