#include "game/ui/kit/widgets/stick_beneath.hpp"

#include "engine/data/types.hpp"
#include "game/ui/kit/widgets/ui_korvane_movement_joystick.hpp"

REGISTER_TYPE(StickBeneath);

// Hands the finger over to the stick, which keeps it even if this object is hidden or destroyed meanwhile.
void StickBeneath::OnDragBegin(PointerEvent& event) {
  const auto stick = UIKorvaneMovementJoystick::At(event.PressPosition);
  if (!stick || event.Id < 0) return;
  event.ClickEligible = false;
  event.Pressed = event.Dragged = &stick->Object();
  PointerEvent press = event;
  press.Position = event.PressPosition;
  stick->OnPointerDown(press);
}
