// The shop panel: a row of tabs, each with its page.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/shop/panel/donate_panel_page.hpp"

class UIDonatePanelToggle;

// One window serves the whole visit to the world, and keeps its pages.
class Window_Donate : public KorvaneWindow {
 public:
  using PageId = DonatePageId;

  // Shows this page now, if the panel is open, and at each later opening. None has that id: the first.
  void OpenPage(PageId pageId);
  static Task<Ref<Window_Donate>> OpenAt(PageId pageId);

  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 protected:
  void InternalOpen() override { OpenPanel().Detach(); }
  void InternalClose() override { ClosePanel().Detach(); }

 private:
  Task<> OpenPanel();
  Task<> ClosePanel();
  void PreparePages();
  void ShowPage(size_t index, bool isOn);

  std::vector<Ref<IPanelAnimation>> _animations;  // that play with the window; the pages have their own
  std::vector<Ref<DonatePanelPage>> _pages;
  std::vector<Ref<UIDonatePanelToggle>> _toggles;  // one for each page, in the same order
  Ref<DonatePanelPage> _openPage;                  // that was asked for last
};
