// The settings: a row of tabs, and a page for each.
#pragma once
#include <vector>

#include "game/app/settings/graphics_choice.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class UILocalizedLabel;
class UISettingsAccountPage;
class UISettingsControlsPage;
class UISettingsTap;
class WindowSettingsSlider;
class UiSelectable;
class UiToggle;

class Window_Settings : public KorvaneWindow {
 public:
  enum Tab { GeneralTab, GraphicsTab, GameTab, SoundTab, ControlsTab, AccountTab };

  UiToggle& TabToggle(int tab) const;
  void ShowTab(int tab);
  void ShowGamepadIcons();
  // Sets the control that Down leads to from every tab. The page that is shown calls it.
  void LinkTabsTo(UiSelectable& below);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  SceneObject& Page(int tab) const;
  Task<> SwitchPage(int tab, bool isOn);
  void BindButtons();
  void OnOpening();
  void ReportGraphicsChange() const;

  std::vector<Ref<UISettingsTap>> _toggles;
  Ref<Transform> _pages;  // its children are the pages, in the order of the tabs
  std::vector<Ref<UiButton>> _language, _manageProgress;
  Ref<UiButton> _otherGames, _credits, _exitToMenu, _exitFromGame;
  Ref<UILocalizedLabel> _exitToMenuLabel;
  Ref<UISettingsAccountPage> _account;
  Ref<UISettingsControlsPage> _controlsPage;
  Ref<WindowSettingsSlider> _generalMusicSlider, _generalSfxSlider;

  GraphicsChoice _graphicsOnOpen;
};
