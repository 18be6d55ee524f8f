// The window in which the language is chosen, and its grid.
#pragma once
#include "engine/ui/layout_size.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class LanguageToggle;
class UiGrid;
class UiScroll;
class UiToggleGroup;

class Window_Language : public KorvaneWindow {};

// The grid of languages. Its scroll view follows the focus by itself.
class UISettingsLanguageGrid : public Component, public IResized {
 public:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnResized() override { FitColumns(); }
  void Describe(Fields& f) override;

 private:
  void FitColumns();

  Ref<UiScroll> _scroll;
  Ref<UiToggleGroup> _group;
  Ref<LanguageToggle> _template;
  Ref<UiGrid> _grid;
  int _columns = 3;

  std::vector<Ref<LanguageToggle>> _toggles;
};
