// Where the hero carries things together, one after the other. Each counts for a step of a quest, and is gone for good.
#pragma once
#include "game/world/carrying/carry_overhead_intractable.hpp"

// What it is that he carries. Beside a CarryOverheadIntractable, as is CarryableLadder.
class CarryableWheel : public Component {};
class CarryableStrawBundle : public Component {};

class DeliveryPlace : public Mechanism, public ICarriedReceiver {
 protected:
  DeliveryPlace() : Mechanism({.FromEnd = 1}) {}

  template <class Kind> static bool Brings(const Player& hero) {
    const auto carried = CarryOverheadIntractable::CarriedBy(hero);
    return carried && carried->Find<Kind>();
  }
  static Task<bool> Take(Ref<Player> hero);  // what he carries; false if he keeps it
};
