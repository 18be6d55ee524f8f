#include "game/ui/windows/progression/window_credits.hpp"

#include "engine/data/types.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/text/ui_text.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/pointer_relays.hpp"

REGISTER_TYPE(Window_Credits);

namespace {
// The id of each link in the text is the key of the setting that holds its address.
const Setting<std::string> CreditsPages[]{
    {"credits-developers", "https://qor.example/team", "the page that the developers' name in the credits opens"},
    {"credits-models", "https://qor.example/team/models", "the page that the modellers' name in the credits opens"},
    {"credits-music", "https://qor.example/team/music", "the page that the musicians' name in the credits opens"}};
}  // namespace

void Window_Credits::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("text", _text, Fill::Required);
  f("clickHandler", _clickHandler, Fill::Child);
}

void Window_Credits::OnCreated() {
  KorvaneWindow::OnCreated();
  _clickHandler->Clicked.Add(this, &Window_Credits::OpenLink);
}

void Window_Credits::OpenLink(PointerEvent& click) {
  const auto link = _text->LinkAt(click.Position, click.PressCamera.Get());
  for (const auto& page : CreditsPages) {
    const std::string address = Facade::Host->Settings[page];
    if (link == page.Key && !address.empty()) Facade::Host->Links->Open(address);
  }
}
