/*
 * Remembers whether a button is held, and updates that before raising Down or Up, so that
 * listeners already read the new state.
 */
#include "game/world/pulling/movable_rotate_ui.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(MovableRotateUI);
REGISTER_TYPE(MovableRotateUIButton);

void MovableRotateUIButton::OnPointerDown(PointerEvent&) {
  _isPressed = true;
  Down.Raise();
}

void MovableRotateUIButton::OnPointerUp(PointerEvent&) {
  _isPressed = false;
  Up.Raise();
}

void MovableRotateUI::Describe(Fields& f) {
  f("left", _left, Fill::Required);
  f("right", _right, Fill::Required);
}
