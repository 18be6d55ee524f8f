// Replaces the plans of the dungeons in tests. It knows only the stage that is played, which the test sets.
#pragma once
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

class PlayedStage : public Entity, public IDungeonPlans {
 public:
  PlayedStage() { DungeonServices::Plans = this; }

  StagePlan& Enter(StagePlan plan = {.Key = {1, 1}}) {  // counts as another run each time, even with the same plan
    DungeonServices::Plans = this;  // the game starts after a fixture's members are made, and sets its own
    _stage = std::make_shared<StagePlan>(std::move(plan));
    return *_stage;
  }

  const std::shared_ptr<StagePlan>& CurrentStage() const override { return _stage; }
  Task<std::shared_ptr<DayPlan>> GetDayPlanAsync(Ref<DungeonSettings>, DungeonDate, CancelToken) override {
    co_return nullptr;
  }
  std::shared_ptr<DayPlan> TryGetCached(Ref<DungeonSettings>, DungeonDate) const override { return nullptr; }
  const PlacedBlock* TryGetPlaced(Ref<DungeonBlock>) const override { return nullptr; }
  StageKey KeyOf(Ref<DungeonLevelStageSettings>) const override { return _stage ? _stage->Key : StageKey(); }
  Ref<DungeonLevelStageSettings> SettingsOf(Ref<DungeonSettings>, StageKey) const override { return nullptr; }

 private:
  std::shared_ptr<StagePlan> _stage;
};
