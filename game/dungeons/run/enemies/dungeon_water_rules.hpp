// Enemies of dungeons keep out of deep water, and survive it where they go through it on purpose.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"

class NavAgent;
class SceneObject;
class SkipKillTrigger;

namespace DungeonWaterRules {
void ApplyAreaMask(const SceneObject& enemy);
std::vector<Ref<NavAgent>> AgentsOf(const SceneObject& enemy);  // including its AI's, which may be on another object

SkipKillTrigger& AddSkipKillTrigger(SceneObject& enemy);  // from now on pits and deep water don't kill the enemy
}  // namespace DungeonWaterRules
