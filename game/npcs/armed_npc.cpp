#include "game/npcs/armed_npc.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

void ArmedNpc::Describe(Fields& f) {
  StoryNpc::Describe(f);
  f("ai", _ai, Fill::Self);
  f("health", _health, Fill::Self);
}

bool ArmedNpc::CanInteract() const {
  const bool isAlive = _health->Value() >= 1;
  return StoryNpc::CanInteract() && isAlive && !_ai->TargetFinder()->Target();
}

// Lines may overlap. He is on his guard again after the last of them, however it ends.
Task<> ArmedNpc::Converse() {
  ++_linesSaid;
  if (_ai) _ai->SetEnabled(false);
  const Finally onGuard{[this] {
    if (--_linesSaid == 0 && _ai) _ai->SetEnabled(true);
  }};
  co_await StoryNpc::Converse();
}

void ArmedNpc::HeroComes(PlayerInteractor&) {
  if (!_speech.HeroComes() && _speech.Counter("{0}").Progress <= 0) Converse().Detach();
}
