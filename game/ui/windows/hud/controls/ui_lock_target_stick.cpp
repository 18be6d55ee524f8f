#include "game/ui/windows/hud/controls/ui_lock_target_stick.hpp"

#include "game/app/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

void UILockTargetStick::ShowHint(PlayerTargetFinder::LockStates state) {
  static constexpr Name Hints[] = {"lock-target-hint-auto", "lock-target-hint-locked", "lock-target-hint-off"};
  if (Facade::Popup) Facade::Popup->ShowWarning(LocString("Master", Hints[size_t(state)]));
}
