// The animation states of a charged swing, and how fast they play after a tap.
#pragma once
#include "engine/core/name.hpp"
#include "engine/data/fields.hpp"
#include "game/animation/mirrored_state.hpp"

struct ChargedSwingParts {
  Name Heavy;  // the attack that the charged swing replaces
  Name Charge, Hold, Release;
  // After a tap, the charge state fades into the next one this many seconds before its end.
  float TapCrossFade = 0.1f;
  // The next attack may start this many seconds before the end of the release state. If both weapons strike,
  // DualAttack::ExitTime counts instead.
  float ReleaseExitTime = 0;
  float ReleaseRootMotionScale = 0;  // 0: the root motion isn't scaled
  void Describe(Fields& f);
};

struct ChargedSwingTap {
  Name Heavy, Charge;
  float ChargeSpeed = 1, ReleaseSpeed = 1;
  float Pause = 0;  // seconds in the hold state
  void Describe(Fields& f);
};
