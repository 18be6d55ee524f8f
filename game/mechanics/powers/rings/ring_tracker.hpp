// The base class for the trackers of ring powers, with tests for blocked hits.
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
