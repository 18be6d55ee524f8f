// Small rules of the HUD in a dungeon.
#pragma once
#include "game/dungeons/logic/plan/day_plan.hpp"

// The badge on the button that folds and unfolds the run's panel in the HUD. It disappears after `remaining` more taps.
namespace HudFoldHint {
constexpr int AfterTap(int remaining) { return remaining < 1 ? 0 : remaining - 1; }
constexpr int Badge(int remaining) { return remaining < 0 ? 0 : remaining; }
}  // namespace HudFoldHint

// What awaits the hero at the end of the stage bar.
enum class StageBarEndIcon { FinalChallenge, Boss };

namespace StageBarEnd {
constexpr StageBarEndIcon For(std::string_view finalStageEnd) {
  return finalStageEnd == "Boss" ? StageBarEndIcon::Boss : StageBarEndIcon::FinalChallenge;
}
StageBarEndIcon For(const DayPlan* day, StageKey finalStage);  // FinalChallenge if `day` is null
}  // namespace StageBarEnd
