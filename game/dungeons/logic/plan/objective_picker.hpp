// Picks the three objectives of each stage of a floor, by the stage's seed and facts. Stages of one floor avoid each
// other's groups, and each other's Clear objectives, as long as there are others.
#pragma once
#include <set>
#include <span>
#include <vector>

#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

struct EligibilityResult {
  bool Eligible = false;
  int Target = 0, Second = 0;
  std::vector<DungeonElement> Elements;  // those that an element objective can name here
};

namespace ObjectivePicker {
std::vector<StageObjectives> PickFloor(int floor, std::span<const StagePlan> stages, const ObjectivePool& pool);

EligibilityResult Evaluate(const ObjectiveSpec& spec, const StageFacts& facts, int floor);

// A fixed objective, drawn from nothing and eligible or not. Without an element it takes the first that the stage has.
PickedObjective Make(const ObjectiveSpec& spec, const StageFacts& facts, int floor, bool isFallback,
                     DungeonElement element = DungeonElement::None);

// The Clear objective where none can be drawn: the pool's easy fallback, else its Clear objective, else "open the last
// door". Without a pool the last.
PickedObjective FallbackClear(const ObjectivePool* pool, const StageFacts& facts, int floor);
}  // namespace ObjectivePicker
