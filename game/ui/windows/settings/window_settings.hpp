// The settings: a row of tabs, and a page for each.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"

class UISettingsTap;
class UiSelectable;
class UiToggle;

class Window_Settings : public KorvaneWindow {
 public:
  UiToggle& TabToggle(int tab) const;
  void ShowTab(int tab);
  void LinkTabsTo(UiSelectable& below);  // where keys go down from any tab: the shown page says so

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  SceneObject& Page(int tab) const;
  Task<> SwitchPage(int tab, bool isOn);

  std::vector<Ref<UISettingsTap>> _toggles;
  Ref<Transform> _pages;  // in the order of the tabs
};
