#include "game/player/hero/hero_hooks.hpp"

#include "engine/core/start_up.hpp"

START_UP(ResetStatics, &HeroHooks::Clear);

void HeroHooks::Clear() {
  Collapsed.Clear();
  RevivingOnTheSpot.Clear();
  DefeatWindowReplaced.Clear();
  WantsToTravel.Clear();
  LockStateChanged.Clear();
  HasBarElsewhere.Clear();
}
