#include "game/ui/kit/widgets/stick_beneath.hpp"

#include "engine/data/types.hpp"
#include "game/ui/kit/widgets/ui_korvane_movement_joystick.hpp"

REGISTER_TYPE(StickBeneath);

// The stick has the finger from now on, also when this goes away meanwhile.
void StickBeneath::OnDragBegin(PointerEvent& event) {
  const auto stick = UIKorvaneMovementJoystick::At(event.PressPosition);
  if (!stick || event.Id < 0) return;
  event.ClickEligible = false;
  event.Pressed = event.Dragged = &stick->Object();
  PointerEvent press = event;
  press.Position = event.PressPosition;
  stick->OnPointerDown(press);
}
