// The first tab: language, two volumes, the graphics mode, links to other tabs, and buttons such as credits and exit.
#pragma once
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiButton;
class UiSelectable;
class Window_Settings;
struct Settings;

class UISettingsGeneralPage : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void Describe(Fields& f) override;

 private:
  Task<> StepGraphics(int direction);
  void RefreshGraphics();
  void ShowLanguage();
  Task<> NavigateNextFrame();

  Ref<Window_Settings> _window;
  Ref<UILocalizedLabel> _languageValue, _graphicsMode, _graphicsNote;
  Ref<UiButton> _graphicsLighter, _graphicsHeavier, _soundLink, _graphicsLink, _controlsLink;

  Ref<Settings> _settings;
  bool _busy = false;
  std::vector<Ref<UiSelectable>> _selectables;
};
