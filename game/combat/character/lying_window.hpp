// The part of an animation state in which a body that was knocked down lies still.
#pragma once
#include <algorithm>
#include <span>

#include "engine/animation/state_behaviour.hpp"
#include "engine/data/fields.hpp"

struct LyingWindow {
  Name State;
  float From = 0, To = 1;

  bool IsOf(const StateInfo& state) const { return state.Is(State); }
  bool Holds(const StateInfo& state) const {
    return IsOf(state) && From <= state.NormalizedTime && state.NormalizedTime <= To;
  }
  void Describe(Fields& f) {
    f("state", State);
    f("from", From);
    f("to", To);
  }
};
