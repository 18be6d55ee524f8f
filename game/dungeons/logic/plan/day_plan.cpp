/*
 * Finds floors and stages by linear search; the returned pointers lead into the plan's own vectors
 * and don't survive their growth.
 */
#include "game/dungeons/logic/plan/day_plan.hpp"

#include <algorithm>

const FloorPlan* DayPlan::GetFloor(int floor) const {
  auto found = std::ranges::find(Floors, floor, &FloorPlan::Floor);
  return found == Floors.end() ? nullptr : &*found;
}

const StagePlan* DayPlan::TryGet(StageKey key) const {
  const FloorPlan* floor = GetFloor(key.Floor);
  if (!floor) return nullptr;
  auto found = std::ranges::find(floor->Stages, key, &StagePlan::Key);
  return found == floor->Stages.end() ? nullptr : &*found;
}
