// A request to a CharacterAnimator: which state to play, and how.
#pragma once
#include "engine/core/name.hpp"

// `Play({.Animation = "Bite", .LockLayer = true, .CrossFade = 0.1f})`. All times are seconds.
struct AnimationData {
  static constexpr float DefaultCrossFade = 0.2f;

  int Layer = 0;           // used if Play is called without a layer, or with 0
  Name Animation;          // empty: only raises DefaultAnimationRequested
  bool LockLayer = false;  // until the request ends, or code unlocks the layer
  float CrossFade = DefaultCrossFade;
  float EnterFixedTimeOffset = 0;  // where in the state it starts
  float ExitFixedTimeOffset = 0;   // shortens the request, which lasts for the state plus the fade
  bool IgnoreLocked = false;       // accepted even if the layer is locked or held
  bool TransitionToSelf = false;   // accepted even if it is the state that the layer accepted last
  bool Uninterruptible = false;    // only another uninterruptible request can replace it

  // A request that ends early enough for the next one in a chain to fade in before this state is over.
  static constexpr AnimationData Chained(Name animation, bool lockLayer = false, float crossFade = DefaultCrossFade) {
    return {
        .Animation = animation, .LockLayer = lockLayer, .CrossFade = crossFade, .ExitFixedTimeOffset = 2 * crossFade};
  }
};
