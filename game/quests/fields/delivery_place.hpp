// A place to which the hero carries things, one after the other. Each thing counts for a step of a quest, and is
// destroyed for good.
#pragma once
#include "game/world/carrying/carry_overhead_intractable.hpp"

// Marks what kind of thing a CarryOverheadIntractable on the same object is, as CarryableLadder does.
class CarryableWheel : public Component {};
class CarryableStrawBundle : public Component {};

class DeliveryPlace : public Mechanism, public ICarriedReceiver {
 protected:
  DeliveryPlace() : Mechanism({.FromEnd = 1}) {}

  template <class Kind> static bool Brings(const Player& hero) {
    const auto carried = CarryOverheadIntractable::CarriedBy(hero);
    return carried && carried->Find<Kind>();
  }
  static Task<bool> Take(Ref<Player> hero);  // takes what he carries; returns false if he keeps it
};
