// Windows that only show something.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class UILocalizedLabel;

class Window_Info : public KorvaneWindow {};

// Stands in the template of a window that nobody has written yet, and says which one that is.
class Window_ToCome : public KorvaneWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _title;
};
