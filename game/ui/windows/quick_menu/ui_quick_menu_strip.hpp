// A row of cards for the first things that wait for the player, and a button that opens the full list.
#pragma once
#include "game/ui/windows/quick_menu/ui_quick_menu_card.hpp"

class UIQuickMenuStrip : public Component {
 public:
  Event<QuickMenuWaitingItem> ItemClicked;
  Event<> MoreClicked;

  // Hides the strip if `items` is empty. Returns whether the layout has changed: the number of cards, or whether the
  // button for the rest is shown.
  bool Show(const std::vector<QuickMenuWaitingItem>& items);

  const QuickMenuWaitingIcons& Icons() const { return _icons; }
  const std::vector<Ref<UIQuickMenuCard>>& Cards() const { return _cards; }
  UiButton& More() const { return *_more; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<UIQuickMenuCard>> _cards;
  Ref<UiButton> _more;
  Ref<UILocalizedLabel> _moreLabel;
  QuickMenuWaitingIcons _icons;

  LocInt _moreCount;
  int _shown = -1, _hidden = -1;
};
