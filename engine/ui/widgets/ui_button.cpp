/*
 * Raises Clicked for left clicks and submits alike, while running and interactable.
 */
#include "engine/ui/widgets/ui_button.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(UiButton);

void UiButton::OnPointerClick(PointerEvent& event) {
  if (event.Button == PointerButton::Left) OnSubmit();
}

void UiButton::OnSubmit() {
  if (Running() && Interactable()) Clicked.Raise();
}
