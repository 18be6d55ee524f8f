// A stage that was completed once has its end trial solved for good. Its end block then offers neither keys nor
// enemies, and objectives ask for no more than the rest of the stage has.
#pragma once
#include <set>
#include <span>

#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

class DungeonProgress;

namespace EndTrialOnce {
bool IsDone(const DungeonProgress* progress, StageKey stage);  // never without progress, nor in endless mode
bool IsEndBlock(const Layout* layout, const Guid& blockGuid);

// What is left to collect, with the trial done or not.
std::span<const KeySpot> Keys(const StagePlan* plan, bool done);
std::span<const KeySpot> Fragments(const StagePlan* plan, bool done);

std::set<Guid> SkippedSlots(const PredictedStage& prediction);  // the enemy slots of the end block

// The objective with its target lowered to what the stage offers; without its end block, if the trial is done.
PickedObjective Reachable(const PickedObjective& pick, const PredictedStage& prediction, bool done);
}  // namespace EndTrialOnce
