// The bar of stages: the floor's number, how far the hero is on that floor, and what awaits him at its end.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class DungeonLevelStageSettings;
class Sprite;
class UILocalizedLabel;
class UiImage;
class UiSlider;
enum class StageBarEndIcon;  // game/dungeons/logic/run/dungeon_hud.hpp

class DungeonGUI : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> ShowPlannedEnd(Ref<DungeonLevelStageSettings> stage);
  void ShowEndIcon(StageBarEndIcon icon);

  Ref<UiSlider> _stagesSlider;
  Ref<UILocalizedLabel> _levelNumber;
  std::vector<Ref<SceneObject>> _sliderStageScrolls;  // one mark for each stage; only the current stage's is shown
  Ref<UiImage> _endIcon;
  Ptr<Sprite> _bossEndIcon, _finalChallengeEndIcon;
};
