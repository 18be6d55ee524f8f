#include "game/dungeons/logic/run/dungeon_hud.hpp"

StageBarEndIcon StageBarEnd::For(const DayPlan* day, StageKey finalStage) {
  const StagePlan* stage = day ? day->TryGet(finalStage) : nullptr;
  return For(stage ? stage->Facts().EndChallenge : EndChallenge::None);
}
