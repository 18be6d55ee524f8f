// Disables a button until the routine has ended, successfully or not.
#pragma once
#include "engine/core/core.hpp"
#include "engine/ui/widgets/ui_button.hpp"

inline Task<> DisabledDuring(Ref<UiButton> button, Task<> routine) {
  button->SetInteractable(false);
  Finally usable{[&] {
    if (button) button->SetInteractable(true);
  }};
  co_await routine;
}
