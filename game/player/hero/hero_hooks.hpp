// Events and hooks for code that the hero's own code mustn't depend on, such as windows and the arena. Subscribe at
// `BeforeFirstScene`.
#pragma once
#include "engine/core/event.hpp"

class Health;
class Player;
class PlayerTargetFinder;

struct HeroHooks {
  HeroHooks() = delete;

  static inline Event<Player&> Collapsed;            // he has died, and his body begins to fall
  static inline Event<Player&> RevivingOnTheSpot;    // he is restored; raised before `Player::Revived`
  static inline Hooks<bool()> DefeatWindowReplaced;  // return true after opening a window in place of "Defeat"
  static inline Event<> WantsToTravel;               // the player has pressed the button for it

  static inline Event<PlayerTargetFinder&> LockStateChanged;
  // Return true for an enemy whose health is shown elsewhere: it has no marker until it is the hero's target.
  static inline Hooks<bool(const Health&)> HasBarElsewhere;

  static void Clear();
};
