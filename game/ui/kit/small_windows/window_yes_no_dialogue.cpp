#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"

REGISTER_TYPE(Window_YesNoDialogue);

void Window_YesNoDialogue::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("yes", _yes, Fill::Required);
  f("cancel", _cancel, Fill::Required);
}

void Window_YesNoDialogue::OnCreated() {
  KorvaneWindow::OnCreated();
  Closing.Add(this, [this](WindowBase&) { _completer.TrySet(false); });
  _yes->Clicked.Add(this, [this] {
    _completer.TrySet(true);
    InternalClose();
  });
  _cancel->Clicked.Add(this, &WindowBase::Close);
}
