/*
 * Turns a score's state into one icon: None hides the whole object, Pending dims the cloud,
 * Sending adds a spinner that OnFrame turns, and Sent adds a check mark.
 */
#include "game/arena/ui/ui_arena_board_cloud.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_image.hpp"

REGISTER_TYPE(UIArenaBoardCloud);

void UIArenaBoardCloud::Describe(Fields& f) {
  f("cloud", _cloud, Fill::Required);
  f("spinner", _spinner, Fill::Required);
  f("check", _check, Fill::Required);
  f("pendingAlpha", _pendingAlpha);
  f("spinSeconds", _spinSeconds);
}

void UIArenaBoardCloud::Show(ArenaRecord::Cloud state) {
  using enum ArenaRecord::Cloud;
  Object().SetActive(state != None);
  _cloud->SetTint(_cloud->Tint().WithAlpha(state == Pending ? _pendingAlpha : 1));
  _spinner->SetActive(state == Sending);
  _check->SetActive(state == Sent);
}

void UIArenaBoardCloud::OnFrame() {
  if (!_spinner->ActiveSelf()) return;
  // At 0.7 seconds a turn, a frame of 0.07 seconds adds 36 degrees. _spinSeconds must not be 0.
  const float degrees = 360 * float(Time::Delta(Clock::Unscaled)) / _spinSeconds;
  _spinner->Tf().SetLocalRotation(_spinner->Tf().LocalRotation() * Quat::Euler(0, 0, -degrees));
}
