// The shop panel: a row of tabs, each with its page.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/shop/panel/donate_panel_page.hpp"

class UIDonatePanelToggle;

// The window and its pages are created once in each gameplay scene, and reused whenever the panel opens.
class Window_Donate : public KorvaneWindow {
 public:
  using PageId = DonatePageId;

  // Shows this page now, if the panel is open, and at each later opening. If no page has this id, later openings show
  // the first.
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
  Ref<DonatePanelPage> _openPage;                  // the page of the last call of OpenPage
};
