// The control on the screen that locks targets.
#pragma once
#include "game/player/input/player_target_finder.hpp"

class UILockTargetStick : public Component {
 public:
  static void ShowHint(PlayerTargetFinder::LockStates state);  // as a popup where there is no such control
};
