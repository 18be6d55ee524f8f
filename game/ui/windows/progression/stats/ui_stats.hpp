// The panel in which stat points are spent. A point is first placed, which only previews it, and then applied.
#pragma once
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UIStat;
class UiButton;
struct Stats;

class UIStats : public Component {
 public:
  void UpdateStats();  // in the next frame

  void OnFirstFrame() override;
  void OnDestroyed() override;  // discards the points that weren't applied
  void Describe(Fields& f) override;

 private:
  void UpdateStatsScheduled();
  void FreePointsChanged();
  void FreePointsChangedScheduled();
  void Apply();

  Ref<UIStat> _vitality, _endurance, _strength, _dexterity, _intelligence;
  Ref<UiButton> _applyButton;
  Ref<UILocalizedLabel> _freePointsLabel, _pointsToUseLabel;

  Ref<Stats> _points;
};
