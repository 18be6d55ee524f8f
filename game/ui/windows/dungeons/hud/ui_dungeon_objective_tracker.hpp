// The panel of a run: floor and stage, the floor's boons and banes, and the three objectives with their stars.
#pragma once
#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"
#include "game/dungeons/logic/run/objective_run.hpp"

class DungeonLevelStageSettings;
class DungeonObjectivePool;
class DungeonObjectivesService;
class DungeonSettings;
class UIDungeonModifierList;
class UIDungeonObjectiveLine;
class UIDungeonStarToast;
class UILocalizedLabel;

class UIDungeonObjectiveTracker : public Component {
 public:
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowStage(Ref<DungeonLevelStageSettings> stage);
  void ShowModifiers(const DungeonLevelStageSettings& stage) const;

  void Bind(std::shared_ptr<const ObjectiveRun> run);
  StarMask CycleStars(StageKey stage) const;
  template <class F> void ForEachLine(size_t index, F show) const;  // calls `show` for the row and the compact row
  void SetObjective(size_t index, const LocString& title) const;
  void Refresh(size_t index) const;
  std::string_view ProgressText(const PickedObjective& pick, const ObjectiveProgress& progress) const;
  void TickClocks();

  void OnProgressChanged(const ObjectiveChange& change) const { Refresh(size_t(change.Slot)); }
  void OnStarWon(StageKey stage, const PickedObjective& pick);
  void OnObjectiveFailed(StageKey stage, const PickedObjective& pick) const;

  std::vector<Ref<UIDungeonObjectiveLine>> _lines, _compactLines;  // by objective slot; there may be fewer compact ones
  Ref<UILocalizedLabel> _floorStage;
  Ref<UIDungeonModifierList> _modifiers;
  Ref<UIDungeonStarToast> _toast;

  Ref<DungeonLevelStageSettings> _shownStage;
  Ref<DungeonObjectivesService> _service;
  Ptr<DungeonObjectivePool> _pool;
  std::shared_ptr<const ObjectiveRun> _run;  // shown in the rows
  std::array<LocString, 3> _titles;
  StarMask _cycleStars = StarMask::None;  // won in this run, or earlier this week
  double _nextTimerRefresh = 0;
  mutable std::string _text;  // reused, to save allocations
};
