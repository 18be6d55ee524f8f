/*
 * Two stateless tests for a stab in the back: whether the target's kind permits it, and whether
 * the attacker stands in the right place.
 */
#include "game/masteries/moves/player_backstab.hpp"

#include "game/enemies/framework/ai.hpp"

bool PlayerBackstab::CanStabInTheBack(Ref<const CharacterBase> target) {
  if (!target || !target->HasBack() || !target->CanBeBackstabbed()) return false;
  const auto enemy = target.As<const AI>();
  return !enemy || !enemy->IsBoss();
}

bool PlayerBackstab::IsBehind(Vec3 target, Vec3 targetFacing, Vec3 attacker, float coneDegrees, float reach) {
  const Vec3 offset = Flat(attacker - target), facing = Flat(targetFacing);
  const float distanceSquared = LengthSquared(offset);
  if (distanceSquared <= 0.0001f || distanceSquared > reach * reach) return false;
  // The cone opens around the reversed facing, so a coneDegrees of 120 accepts up to 60 degrees on
  // either side.
  return Angle(-facing, offset) <= coneDegrees * 0.5f;
}
