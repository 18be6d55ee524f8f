// The animation states in which the hero's blows are thrusts.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/data/fields.hpp"
#include "game/animation/mirrored_state.hpp"

struct ThrustStates {  // {"states": ["Stab_1"], "firstHitOnly": ["Stab_And_Slash"]}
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
