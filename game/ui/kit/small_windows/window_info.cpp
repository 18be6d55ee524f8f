#include "game/ui/kit/small_windows/window_info.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(Window_Info);
REGISTER_TYPE(Window_ToCome);

// "Window-DeleteProgress-Confirmation1" reads "Delete Progress Confirmation1".
static std::string TitleOf(std::string_view path) {
  std::string title;
  for (char letter : path.substr(path.find('-') + 1)) {
    if (letter == '-') continue;
    if (!title.empty() && std::isupper(uint8_t(letter))) title += ' ';
    title += letter;
  }
  return title;
}

void Window_ToCome::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
}

void Window_ToCome::OnCreated() {
  KorvaneWindow::OnCreated();
  if (Handler()) _title->SetText(TitleOf(Handler()->Path.Text()));
}
