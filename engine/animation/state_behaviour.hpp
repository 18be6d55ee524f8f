// What a state of an animator is like now, and callbacks for when it is entered and left.
#pragma once
#include "engine/core/name.hpp"

class Animator;

struct StateInfo {
  Name ShortName, FullPath;  // "Attack", "Base.Attack"
  float NormalizedTime = 0;  // the integer part counts loops; it grows past 1 even in states that don't loop
  float Length = 0;          // in seconds at the present speeds of the state and the animator
  float Speed = 1, SpeedMultiplier = 1;
  bool Loops = false;

  bool Is(Name name) const { return name == ShortName || name == FullPath; }
};

// Callbacks of a controller's state, shared by all animators that play it. Each entry is followed by one exit, unless
// the animator is destroyed before. While a state fades into the next, both are entered.
class StateBehaviour {
 public:
  virtual ~StateBehaviour() = default;
  virtual void OnEnter(Animator&, const StateInfo&, int /*layer*/) {}
  virtual void OnExit(Animator&, const StateInfo&, int /*layer*/) {}
};
