// What a state of an animator is like now, and code that hears when it comes and goes.
#pragma once
#include "engine/core/name.hpp"

class Animator;

struct StateInfo {
  Name ShortName, FullPath;  // "Attack", "Base.Attack"
  float NormalizedTime = 0;  // the whole part counts the loops; it grows past 1 without a loop too
  float Length = 0;          // in seconds at the speed that the state has now
  float Speed = 1, SpeedMultiplier = 1;
  bool Loops = false;

  bool Is(Name name) const { return name == ShortName || name == FullPath; }
};

// Belongs to a state of a controller, and so to all animators that play it. Each entry is followed by one exit: while
// a state fades into the next, both are entered.
class StateBehaviour {
 public:
  virtual ~StateBehaviour() = default;
  virtual void OnEnter(Animator&, const StateInfo&, int /*layer*/) {}
  virtual void OnExit(Animator&, const StateInfo&, int /*layer*/) {}
};
