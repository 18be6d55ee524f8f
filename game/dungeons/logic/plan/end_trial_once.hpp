// Once a stage was completed, its end trial stays solved for the rest of the week. The stage then has no keys, its end
// block has no enemies, and objectives ask for no more kills than the rest of the stage allows.
#pragma once
#include <set>
#include <span>

#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

class DungeonProgress;

namespace EndTrialOnce {
bool IsDone(const DungeonProgress* progress, StageKey stage);  // false without progress, and in endless mode
bool IsEndBlock(const Layout* layout, const Guid& blockGuid);

// These return all spots of the plan, or none if the trial is done.
std::span<const KeySpot> Keys(const StagePlan* plan, bool done);
std::span<const KeySpot> Fragments(const StagePlan* plan, bool done);

std::set<Guid> SkippedSlots(const PredictedStage& prediction);  // the enemy slots of the end block

// Returns the objective. If it asks for kills, its target is lowered to what the stage offers; the end block doesn't
// count if the trial is done.
PickedObjective Reachable(const PickedObjective& pick, const PredictedStage& prediction, bool done);
}  // namespace EndTrialOnce
