// Where the head of any enemy is, for what hangs over it.
#pragma once
#include "game/enemies/framework/ai.hpp"

namespace EnemyHead {
Ref<SceneObject> BoneOf(const AI& enemy);  // none unless it is built like a man
Vec3 PositionOf(const AI& enemy);          // of that bone; else the top of its capsule
}  // namespace EnemyHead
