/*
 * Switches the frame with the focus. Enabling asks for the current selection, as the object may
 * have been selected before.
 */
#include "game/ui/kit/widgets/ui_selected_frame.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_graphic.hpp"

REGISTER_TYPE(UISelectedFrame);

void UISelectedFrame::OnEnabled() { Show(UiEvents::Current() && UiEvents::Current()->Selected() == &Object()); }

void UISelectedFrame::Show(bool shown) {
  if (_frame) _frame->SetEnabled(shown);
}
