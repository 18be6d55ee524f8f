#include "game/npcs/armed_npc.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

void ArmedNpc::Describe(Fields& f) {
  StoryNpc::Describe(f);
  f("ai", _truce.Soldier, Fill::Self);
  f("health", _health, Fill::Self);
}

bool ArmedNpc::CanInteract() const {
  const bool isAlive = _health->Value() >= 1;
  return StoryNpc::CanInteract() && isAlive && !_truce.Soldier->TargetFinder()->Target();
}

Task<> ArmedNpc::Converse() {
  const auto peace = _truce.Hold();
  co_await StoryNpc::Converse();
}

void ArmedNpc::HeroComes(PlayerInteractor&) {
  if (!_speech.HeroComes() && _speech.Counter("{0}").Progress <= 0) Converse().Detach();
}
