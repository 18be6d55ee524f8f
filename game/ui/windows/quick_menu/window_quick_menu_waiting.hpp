// The window with the full list of what waits for the player.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/quick_menu/ui_quick_menu_card.hpp"

class Window_QuickMenuWaiting : public KorvaneWindow {
 public:
  Window_QuickMenuWaiting& Initialize(QuickMenuWaitingIcons icons);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnOpening(WindowBase&);
  bool Refresh();  // returns whether the number of rows has changed
  Task<> RefreshLoop(CancelToken token);
  Task<> NavigateNextFrame();
  void OnRowClicked(const QuickMenuWaitingItem& item);

  Ref<UiRect> _sheet, _list;
  Ref<UIQuickMenuCard> _rowTemplate;
  float _refreshSeconds = 1;
  float _width = 980, _narrowWidth = 900, _wideCanvasWidth = 2100, _overhang = 50;

  std::vector<Ref<UIQuickMenuCard>> _rows;
  QuickMenuWaitingIcons _icons;
  CancelSource _refreshing;
};
