// Where an enemy's head is, for things that are shown over it.
#pragma once
#include "game/enemies/framework/ai.hpp"

namespace EnemyHead {
Ref<SceneObject> BoneOf(const AI& enemy);  // null unless its skeleton is humanoid
Vec3 PositionOf(const AI& enemy);          // of the head bone, or the top of the enemy's capsule
}  // namespace EnemyHead
