/*
 * Both rules search below the enemy with inactive objects included, so they also reach parts that
 * are switched on later.
 */
#include "game/dungeons/run/enemies/dungeon_water_rules.hpp"

#include "engine/navigation/nav_agent.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/world/triggers/kill_trigger.hpp"

static constexpr bool AlsoInactive = true;

void DungeonWaterRules::ApplyAreaMask(const SceneObject& enemy) {
  for (const auto& agent : AgentsOf(enemy)) agent->Areas = DungeonNavAreas::WithoutDeepWater(agent->Areas);
}

std::vector<Ref<NavAgent>> DungeonWaterRules::AgentsOf(const SceneObject& enemy) {
  auto agents = enemy.FindAllBelow<NavAgent>(AlsoInactive);
  // The first search may have found an AI's mover already, and it must not be listed twice.
  for (const auto& ai : enemy.FindAllBelow<AI>(AlsoInactive))
    if (ai->Mover() && !Contains(agents, ai->Mover())) agents.push_back(ai->Mover());
  return agents;
}

SkipKillTrigger& DungeonWaterRules::AddSkipKillTrigger(SceneObject& enemy) {
  // The component goes where the health is; an enemy without health carries it itself.
  const auto body = enemy.FindBelow<Health>(AlsoInactive);
  return (body ? body->Object() : enemy).FindOrAdd<SkipKillTrigger>();
}
