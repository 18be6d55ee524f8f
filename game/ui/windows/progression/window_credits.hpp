// Who made the game. A click on a name opens its page.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class PointerClickHandler;
class UiText;
struct PointerEvent;

class Window_Credits : public KorvaneWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OpenLink(PointerEvent& click);

  Ref<UiText> _text;
  Ref<PointerClickHandler> _clickHandler;
};
