// Rules that masteries, skills and mechanics share: whether the hero may act at this moment, and whom he can reach.
// Whether a body fits somewhere, and where the ground is: mastery_targeting_body.hpp.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"
#include "engine/scene/layers.hpp"

class AI;
class CharacterAnimator;
class Component;
class Player;
class Transform;

namespace MasteryTargeting {
inline constexpr float MaxHeightGap = 1.5f;  // of two who stand on one level
inline constexpr float SightHeight = 1.2f;   // the line of sight runs so far above the feet

bool IsAble(const Player& player);  // alive, and neither frozen, petrified nor stunned
bool IsFree(const CharacterAnimator& animator);
bool CanAct(const Player& player);
bool CanMoveBody(const Player& player);
bool CanMove(const Player& player);

bool IsEnemy(Ref<const AI> enemy);          // alive, awake and hostile
Ref<AI> LockedEnemy(const Player& player);  // his target, if that is one
bool InReach(const Player& player, const Component& target, float reach);
bool InBodyReach(const Player& player, const AI& enemy, float reach);  // from the hero's middle to the enemy's skin
bool IsReachable(const Player& player, const Component& target);       // on one level, and in sight
bool IsLevel(Vec3 from, Vec3 to);
bool InSight(const Player& player, const Component& target);

// Between two points at the feet. What belongs to `self` or `target` is never in the way.
bool HasLineOfSight(Vec3 from, Vec3 to, LayerMask layers, Ref<const Transform> self, Ref<const Transform> target);

// The nearest enemy that passes the test and stands in a cone before the hero: `frontDot` is the cosine of half its
// angle. The test is only asked about enemies that are nearer than the best so far.
Ref<AI> NearestInFront(const Player& player, float frontDot, FunctionRef<bool(AI&)> isTarget);
}  // namespace MasteryTargeting
