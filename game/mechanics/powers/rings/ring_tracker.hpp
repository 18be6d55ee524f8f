// What the powers of rings have in common: one tracker for each kind, and many that answer a blocked blow.
#pragma once
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/player/defence/block_tags.hpp"

template <class M> class RingTracker : public HopliteMechanicTrackerOf<M> {
 protected:
  static bool IsBlockedBlow(const DamageTakenEventArgs& hit) { return hit.CustomData().Has<AttackBlockedEventTag>(); }
  static bool IsBlocked(const DamageTakenEventArgs& hit) {
    return IsBlockedBlow(hit) || hit.CustomData().Has<ProjectileBlockedEventTag>();
  }
};
