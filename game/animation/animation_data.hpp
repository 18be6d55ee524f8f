// What is asked of a character's animator: a state, and how it gets there.
#pragma once
#include "engine/core/name.hpp"

// `Play({.Animation = "Bite", .LockLayer = true, .CrossFade = 0.1f})`. All times are seconds.
struct AnimationData {
  static constexpr float DefaultCrossFade = 0.2f;

  int Layer = 0;           // 0 lets the call's layer decide
  Name Animation;          // none asks for the layer's default
  bool LockLayer = false;  // until this request ends by itself, or somebody unlocks the layer
  float CrossFade = DefaultCrossFade;
  float EnterFixedTimeOffset = 0;  // where in the state it starts
  float ExitFixedTimeOffset = 0;   // how long before the state's end it counts as over
  bool IgnoreLocked = false;       // may replace what has locked or holds the layer
  bool TransitionToSelf = false;   // may start again what the layer plays already
  bool Uninterruptible = false;    // only another such request may replace it

  // Ends early enough for the next request of a chain to fade in over its tail.
  static constexpr AnimationData Chained(Name animation, bool lockLayer = false, float crossFade = DefaultCrossFade) {
    return {
        .Animation = animation, .LockLayer = lockLayer, .CrossFade = crossFade, .ExitFixedTimeOffset = 2 * crossFade};
  }
};
