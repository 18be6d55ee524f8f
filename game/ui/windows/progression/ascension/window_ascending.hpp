// At his level cap the hero pays here for ten more levels, and for what comes with them.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/progression/ascension/player_ascension_settings.hpp"

class UIAscensionCost;
class UILocalizedLabel;
class Window_Ascending_StatPresenter;

class Window_Ascending : public KorvaneWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void ShowWhatIsAsked();
  void Ascend();

  Ref<UiButton> _ascend;
  Ref<SceneObject> _reachMaxLevelOverlay;
  Ref<UILocalizedLabel> _reachMaxLevelLabel, _maxLevelIncreaseLabel;
  Ref<UIAscensionCost> _cost;
  std::vector<Ref<Window_Ascending_StatPresenter>> _statPresenters;
  std::vector<Ptr<PlayerAscensionSettings>> _ascensionSettingsPerLevel;

  Ptr<PlayerAscensionSettings> _settings;
};
