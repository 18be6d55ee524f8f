// Rules that masteries, skills and mechanics share: whether the hero may act at this moment, and whom he can reach.
// For whether a body fits somewhere, and where the ground is, see mastery_targeting_body.hpp.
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
inline constexpr float MaxHeightGap = 1.5f;  // between two characters that count as being at the same height
inline constexpr float SightHeight = 1.2f;   // the line of sight runs this far above the feet

bool IsAble(const Player& player);  // alive, and neither frozen, petrified nor stunned
bool IsFree(const CharacterAnimator& animator);
bool CanAct(const Player& player);
bool CanMoveBody(const Player& player);
bool CanMove(const Player& player);

bool IsEnemy(Ref<const AI> enemy);          // alive, awake and hostile
Ref<AI> LockedEnemy(const Player& player);  // his target, or null if it isn't an enemy
bool InReach(const Player& player, const Component& target, float reach);
bool InBodyReach(const Player& player, const AI& enemy, float reach);  // measured to the surface of the enemy's body
bool IsReachable(const Player& player, const Component& target);       // at about the same height, and in sight
bool IsLevel(Vec3 from, Vec3 to);
bool InSight(const Player& player, const Component& target);

// Both points are at the feet. Colliders of `self` and `target` never block the line.
bool HasLineOfSight(Vec3 from, Vec3 to, LayerMask layers, Ref<const Transform> self, Ref<const Transform> target);

// The nearest enemy in a cone in front of the hero for which `isTarget` returns true, or null. `frontDot` is the cosine
// of half the cone's angle. `isTarget` is only called for enemies that are nearer than the best one found so far.
Ref<AI> NearestInFront(const Player& player, float frontDot, FunctionRef<bool(AI&)> isTarget);
}  // namespace MasteryTargeting
