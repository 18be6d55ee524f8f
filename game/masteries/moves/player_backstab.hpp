// A heavy attack from behind becomes a stab in the back.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class CharacterBase;

class PlayerBackstab {
 public:
  static bool CanStabInTheBack(Ref<const CharacterBase> target);  // his kind allows it
  // Within the cone, whose full opening this is, behind the target's back.
  static bool IsBehind(Vec3 target, Vec3 targetFacing, Vec3 attacker, float coneDegrees, float reach);
};
