/*
 * Turns the integer of an animation event into blows, either on the attackers whose id matches or
 * on the one at that zero-based place in the list; empty entries are skipped.
 */
#include "game/enemies/controller/tools/strikes.hpp"

#include "engine/core/log.hpp"

void Strikes::ById(const Attackers& attackers, const AnimationEvent& event) {
  for (const Ref<MeleeAttacker> attacker : attackers)
    if (attacker && attacker->AttackerId() == event.Integer) attacker->HitColliders();
}

void Strikes::ByIndex(const Attackers& attackers, const AnimationEvent& event) {
  if (const Ref<MeleeAttacker> attacker = At(attackers, event.Integer)) attacker->HitColliders();
}

Ref<MeleeAttacker> Strikes::At(const Attackers& attackers, int index) {
  // Tested before the cast, which would turn -1 into a huge index.
  if (index >= 0 && index < int(attackers.size())) return attackers[size_t(index)];
  Log::Error("[Strikes] A blow asks for attacker {}, but there are only {}", index, attackers.size());
  return nullptr;
}
