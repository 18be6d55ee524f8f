// Picks the three objectives of each stage of a floor, by the stage's seed and facts. As long as there are others, no
// Clear objective comes twice on a floor, its Exploration objectives have different groups, and so do its Trial ones.
#pragma once
#include <set>
#include <span>
#include <vector>

#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

struct EligibilityResult {
  bool Eligible = false;
  int Target = 0, Second = 0;
  std::vector<DungeonElement> Elements;  // the elements that an element objective can ask for here
};

namespace ObjectivePicker {
std::vector<StageObjectives> PickFloor(int floor, std::span<const StagePlan> stages, const ObjectivePool& pool);

EligibilityResult Evaluate(const ObjectiveSpec& spec, const StageFacts& facts, int floor);

// Makes an objective from this spec without drawing, even if the stage doesn't suit it. If it needs an element and
// `element` is None, uses the first one that the stage offers.
PickedObjective Make(const ObjectiveSpec& spec, const StageFacts& facts, int floor, bool isFallback,
                     DungeonElement element = DungeonElement::None);

// Returns the Clear objective to use if none can be drawn: the pool's easy fallback, or if it has none its Clear
// objective, or "open the last door". `pool` may be null.
PickedObjective FallbackClear(const ObjectivePool* pool, const StageFacts& facts, int floor);
}  // namespace ObjectivePicker
