// Enemies of dungeons keep out of deep water, and survive it where they go through it on purpose.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"

class NavAgent;
class SceneObject;
class SkipKillTrigger;

namespace DungeonWaterRules {
void ApplyAreaMask(const SceneObject& enemy);
std::vector<Ref<NavAgent>> AgentsOf(const SceneObject& enemy);  // also those that only plan for it, elsewhere

SkipKillTrigger& AddSkipKillTrigger(SceneObject& enemy);  // pits and deep water leave it alone from now on
}  // namespace DungeonWaterRules
