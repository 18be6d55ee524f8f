/*
 * Asks the plan service anew on each call and keeps nothing itself. A missing service counts as no
 * stage.
 */
#include "game/dungeons/run/current_stage.hpp"

#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"

std::shared_ptr<const StagePlan> CurrentStage::Plan() {
  return DungeonServices::Plans ? DungeonServices::Plans->CurrentStage() : nullptr;
}

int CurrentStage::Floor() {
  const auto plan = Plan();
  return plan ? plan->Key.Floor : 1;
}
