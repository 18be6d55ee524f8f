/*
 * Picks the end icon from the final stage's plan, or FinalChallenge without one.
 */
#include "game/dungeons/logic/run/dungeon_hud.hpp"

StageBarEndIcon StageBarEnd::For(const DayPlan* day, StageKey finalStage) {
  const StagePlan* stage = day ? day->TryGet(finalStage) : nullptr;
  return stage ? For(stage->Facts().EndChallenge) : StageBarEndIcon::FinalChallenge;
}
