// The animation states in which the hero's blows are thrusts.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/data/fields.hpp"
#include "game/animation/mirrored_state.hpp"

// In files: {"states": ["Hero-Run-Attack"], "firstHitOnly": ["straight_sword_dw_back_step_attack_01_release"]}
struct ThrustStates {
  std::vector<Name> States;
  std::vector<Name> FirstHitOnly;  // only the first hit of these states is a thrust

  bool IsThrust(Name state, bool isFirstHit) const {
    const Name plain = MirroredState::Undone(state);
    auto isIn = [&](const std::vector<Name>& states) { return std::ranges::find(states, plain) != states.end(); };
    return plain && (isIn(States) || (isFirstHit && isIn(FirstHitOnly)));
  }
  void Describe(Fields& f) {
    f("states", States);
    f("firstHitOnly", FirstHitOnly);
  }
};
