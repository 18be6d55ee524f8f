#include "game/ui/windows/progression/stats/ui_stats.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/windows/progression/stats/stat_inputs.hpp"
#include "game/ui/windows/progression/stats/ui_stat.hpp"

REGISTER_TYPE(UIStats);

static constexpr int GainPerPoint = 4;

void UIStats::Describe(Fields& f) {
  f("vitality", _vitality, Fill::Required);
  f("endurance", _endurance, Fill::Required);
  f("strength", _strength, Fill::Required);
  f("dexterity", _dexterity, Fill::Required);
  f("intelligence", _intelligence, Fill::Required);
  f("applyButton", _applyButton, Fill::Required);
  f("freePointsLabel", _freePointsLabel, Fill::Required);
  f("pointsToUseLabel", _pointsToUseLabel, Fill::Required);
}

void UIStats::OnFirstFrame() {
  _points = &StatInputs::Points();
  StatInputs::FollowEquipment(*this, {this, &UIStats::UpdateStats});
  auto recount = [this](auto&&...) { FreePointsChanged(); };
  for (StatPoints& attribute : _points->ShallowQuery<StatPoints>())
    attribute.TempPointsToAdd.ValueChanged.Add(this, recount);
  _points->FreePoints.ValueChanged.Add(this, recount);
  _applyButton->Clicked.Add(this, &UIStats::Apply);
  UpdateStats();
  FreePointsChanged();
}

void UIStats::OnDestroyed() {
  if (!_points) return;
  for (StatPoints& attribute : _points->ShallowQuery<StatPoints>()) attribute.TempPointsToAdd.RestoreToDefaultValue();
}

void UIStats::UpdateStats() { Scheduler::Schedule("UpdateStatsScheduled", {this, &UIStats::UpdateStatsScheduled}); }

void UIStats::FreePointsChanged() {
  Scheduler::Schedule("FreePointsChangedScheduled", {this, &UIStats::FreePointsChangedScheduled});
}

void UIStats::UpdateStatsScheduled() {
  if (!Facade::Player) return;
  PlayerStats& hero = Facade::Player->Stats();
  auto bind = [&hero](UIStat& row, StatPoints& points, int (PlayerStats::*preview)() const) {
    row.Initialize(&points, {&hero, [&hero, preview] { return std::to_string((hero.*preview)()); }}, GainPerPoint);
  };
  bind(*_vitality, _points->Vitality, &PlayerStats::VitalityPreview);
  bind(*_endurance, _points->Endurance, &PlayerStats::EndurancePreview);
  bind(*_strength, _points->Strength, &PlayerStats::StrengthPreview);
  bind(*_dexterity, _points->Dexterity, &PlayerStats::DexterityPreview);
  bind(*_intelligence, _points->Intelligence, &PlayerStats::IntelligencePreview);
}

void UIStats::FreePointsChangedScheduled() {
  const int pending = StatInputs::PendingPoints();
  const bool hasPoints = _points->FreePoints > 0;
  _applyButton->Object().SetActive(pending > 0);
  _freePointsLabel->SetText(hasPoints ? std::to_string(StatInputs::UnplacedPoints()) : "");
  _pointsToUseLabel->SetText(hasPoints ? std::to_string(pending) : "");
}

void UIStats::Apply() {
  _points->FreePoints -= StatInputs::PendingPoints();
  for (StatPoints& attribute : _points->ShallowQuery<StatPoints>()) {
    attribute.Points += attribute.TempPointsToAdd.Value();
    attribute.TempPointsToAdd.RestoreToDefaultValue();
  }
  if (Facade::Player) Facade::Player->Stats().ApplyStats();
  UpdateStats();
  FreePointsChanged();
}
