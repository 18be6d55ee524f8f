// Shows on a control or in the key legend how the hero picks his target; a hint explains each change. It reads no
// input.
#pragma once
#include "game/player/input/player_target_finder.hpp"
#include "game/ui/windows/hud/controls/timed_hint.hpp"

// Hidden until one of the player's heroes has reached level 5.
class UILockTargetStick : public Component {
 public:
  static constexpr Name HintTable = "Master";
  static constexpr float HintSeconds = 4;

  static Name HintKey(PlayerTargetFinder::LockStates state);
  static void ShowHint(PlayerTargetFinder::LockStates state);  // as a popup if no such control is shown
  void ShowHint(LocString text) { _hint.Show(std::move(text), HintSeconds); }
  void HideHint() { _hint.Hide(); }

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void UpdateVisibility();

  Ref<SceneObject> _lockedState, _autoState, _disabledState;
  TimedHint _hint;
};
