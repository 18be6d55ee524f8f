#include "game/ui/kit/widgets/pointer_relays.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(PointerClickHandler);
REGISTER_TYPE(DropHandler);
REGISTER_TYPE(SliderWithEvents);

void SliderWithEvents::OnPointerUp(PointerEvent& event) {
  UiSlider::OnPointerUp(event);
  PointerUp.RaiseGuarded();
}
