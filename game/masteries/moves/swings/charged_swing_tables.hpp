// Which states make up a charged swing, and how fast a tap runs through them.
#pragma once
#include "engine/core/name.hpp"
#include "engine/data/fields.hpp"
#include "game/animation/mirrored_state.hpp"

struct ChargedSwingParts {
  Name Heavy;  // the attack that it replaces
  Name Charge, Hold, Release;
  float TapCrossFade = 0.1f;         // after a tap; so long before its end the charge goes over into the next state
  float ReleaseExitTime = 0;         // how long before the release's end the next attack may start. A pair's move tells
  float ReleaseRootMotionScale = 0;  // 0: as far as the state goes
  void Describe(Fields& f);
};

struct ChargedSwingTap {
  Name Heavy, Charge;
  float ChargeSpeed = 1, ReleaseSpeed = 1;
  float Pause = 0;  // seconds in the hold state
  void Describe(Fields& f);
};
