#include "game/combat/character/character_body.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"

REGISTER_TYPE(CharacterBody);

namespace {
Ptr<CharacterBody> fallback;
}
START_UP(ResetStatics, [] { fallback = nullptr; });

CharacterBody& CharacterBody::Fallback() {
  if (!fallback) fallback = Assets::Create<CharacterBody>("CharacterBody-Fallback");
  return *fallback;
}

void CharacterBody::Describe(Fields& f) {
  f("bloodOnMeleeHit", BloodOnMeleeHit);
  f("bloodOnProjectileHit", BloodOnProjectileHit);
  f("arrowsStick", ArrowsStick);
  f("bloodOnBackstab", BloodOnBackstab);
  f("bleeds", Bleeds);
  f("doubleHeadShotDamage", DoubleHeadShotDamage);
  f("raisedAsSkeleton", RaisedAsSkeleton);
  f("leavesFootprints", LeavesFootprints);
  f("meleeHitSfx", MeleeHitSfx);
}
