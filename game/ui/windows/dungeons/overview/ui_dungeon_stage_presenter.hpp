// A stage of the floor that the player has chosen: its objectives, his stars and his best time of this week.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/tween/tween.hpp"
#include "engine/ui/pointer_event.hpp"

class DungeonLevelStageSettings;
class DungeonObjectivePool;
class UIDungeonObjectiveLine;
class UILocalizedLabel;
class UiGroup;
class UiSelectable;
class UiToggle;
struct StageObjectives;

class UIDungeonStagePresenter : public Component, public IPointerClick {
 public:
  Event<UIDungeonStagePresenter&> LockedClicked;

  void Initialize(Ref<DungeonLevelStageSettings> stage);
  void SetObjectives(const StageObjectives& objectives, const DungeonObjectivePool& pool);  // once they are loaded
  void SetUnlocked(bool unlocked);

  UiToggle& Toggle() const { return *_toggle; }  // on while this is the stage to be entered
  Ref<DungeonLevelStageSettings> Stage() const { return _stage; }
  bool IsUnlocked() const { return _isUnlocked; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnPointerClick(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  void SelectionChanged(bool isOn);
  void ShowObjectives();

  Ref<UiToggle> _toggle;
  Ref<UiGroup> _selection;
  Ref<UILocalizedLabel> _title, _record;
  std::vector<Ref<SceneObject>> _stars;
  std::vector<Ref<UIDungeonObjectiveLine>> _objectives;  // by slot
  std::vector<Ref<UiSelectable>> _locked;                // can be used only while the stage is unlocked
  Ref<SceneObject> _lockedMark;
  Ref<UiGroup> _content;
  float _lockedContentAlpha = 0.35f;
  float _height = 0, _chosenHeight = 0;  // when chosen, it also has room for its objectives' rules

  Ref<DungeonLevelStageSettings> _stage;
  struct Objective {
    LocString Title, Rule;
  };
  std::vector<Objective> _told;  // the shown texts by slot; empty until SetObjectives
  bool _isUnlocked = false;
  Tween _scaling, _fading;
};
