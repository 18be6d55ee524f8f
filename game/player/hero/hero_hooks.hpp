// Where the rooms above the hero join in what happens to him. They add themselves at `BeforeFirstScene`.
#pragma once
#include "engine/core/event.hpp"

class Health;
class Player;
class PlayerTargetFinder;

struct HeroHooks {
  HeroHooks() = delete;

  static inline Event<Player&> Collapsed;            // dead, and his body begins to fall
  static inline Event<Player&> RevivingOnTheSpot;    // restored, before `Player::Revived`
  static inline Hooks<bool()> DefeatWindowReplaced;  // true: it has opened a window in place of "Defeat"
  static inline Event<> WantsToTravel;               // by the key for it

  static inline Event<PlayerTargetFinder&> LockStateChanged;
  static inline Hooks<bool(const Health&)> HasBarElsewhere;  // true: this target needs no mark of its own

  static void Clear();
};
