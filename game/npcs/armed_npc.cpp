/*
 * Lets a soldier talk only while he lives and has no target, and holds a truce during the talk.
 */
#include "game/npcs/armed_npc.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

void ArmedNpc::Describe(Fields& f) {
  StoryNpc::Describe(f);
  f("ai", _truce.Soldier, Fill::Self);
  f("health", _health, Fill::Self);
}

// Health between 0 and 1 counts as dead: 0.5 fails, 1 passes.
bool ArmedNpc::IsAlive() const { return _health->Value() >= 1; }

bool ArmedNpc::CanInteract() const {
  return StoryNpc::CanInteract() && IsAlive() && !_truce.Soldier->TargetFinder()->Target();
}

Task<> ArmedNpc::Converse() {
  // Stays in the coroutine's frame, so it is held until the talk has ended.
  const auto peace = _truce.Hold();
  co_await StoryNpc::Converse();
}

void ArmedNpc::HeroComes(PlayerInteractor& comer) {
  if (IsAlive()) SpeakFirst(comer);
}
