// What the dungeons hold in each cycle, planned on a worker when it is first asked for; and the stage that is played
// now.
//
// Plans point to the block metadata in their dungeon's catalogue. Every layout keeps that catalogue alive, so a plan, a
// layout or a build on a worker may outlive this service.
#pragma once
#include <span>

#include "engine/core/completion_source.hpp"
#include "engine/core/table.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/logic/plan/par_time.hpp"

class DungeonBlockCatalog;
class DungeonGenerationSettings;

class DungeonPlans : public Entity, public IDungeonPlans {
 public:
  static constexpr int FallbackSeeds = 8;
  static inline Ref<DungeonPlans> Instance;

  static void Register();  // makes the service, when the game starts

  static DungeonDate CurrentDay();
  static DungeonDate CurrentDate();  // the first day of the cycle, by which plans are identified
  static void SetDebugDate(bool enabled, DungeonDate date);

  static StageKey KeyFor(Ref<DungeonLevelStageSettings> stage);

  Task<std::shared_ptr<DayPlan>> GetDayPlanAsync(Ref<DungeonSettings> dungeon, DungeonDate date,
                                                 CancelToken token = {}) override;
  std::shared_ptr<DayPlan> TryGetCached(Ref<DungeonSettings> dungeon, DungeonDate date) const override;
  void ClearCache();

  // For a stage that couldn't be laid out: tries other seeds, and returns the first plan that works, or `failed` if
  // none does.
  StagePlan Fallback(Ref<DungeonSettings> dungeon, Ref<DungeonLevelStageSettings> stage, const StagePlan& failed);

  // Returns a hash that changes whenever blocks or rules change, so that data derived from them can be rebuilt. Only
  // GenerationRules::NoStacking has no part in it.
  Task<std::string> ContentHashAsync(Ref<DungeonSettings> dungeon);

  std::shared_ptr<const DungeonBlockCatalog> CatalogOf(Ref<DungeonSettings> dungeon) const;  // null until loaded
  Task<Ptr<DungeonGenerationSettings>> LoadSettingsAsync(Ref<DungeonLevelStageSettings> stage);
  static void HoldBlocks(StagePlan& plan, std::shared_ptr<const DungeonBlockCatalog> blocks);

  // `instances` has one entry for each block of the layout, in the same order; null for a missing one.
  void SetCurrent(std::shared_ptr<StagePlan> plan, std::span<const Ref<DungeonBlock>> instances);
  const std::shared_ptr<StagePlan>& CurrentStage() const override { return _currentStage; }
  const PlacedBlock* TryGetPlaced(Ref<DungeonBlock> block) const override;

  StageKey KeyOf(Ref<DungeonLevelStageSettings> stage) const override { return KeyFor(stage); }
  Ref<DungeonLevelStageSettings> SettingsOf(Ref<DungeonSettings> dungeon, StageKey key) const override;

 private:
  using Stages = std::vector<Ref<DungeonLevelStageSettings>>;
  using Plan = std::shared_ptr<DayPlan>;

  static std::string CacheKey(const DungeonSettings& dungeon, DungeonDate date);
  Task<Plan> BuildDayPlan(Ref<DungeonSettings> dungeon, DungeonDate date, std::string key);
  Task<Stages> LoadStages(Ref<DungeonSettings> dungeon);

  Table<std::string, Plan> _days;
  Table<std::string, Task<Plan>> _building;
  Table<Ref<DungeonSettings>, std::string> _contentHashes;
  Table<Ref<DungeonSettings>, std::shared_ptr<const DungeonBlockCatalog>> _catalogs;

  std::shared_ptr<StagePlan> _currentStage;
  Table<Ref<DungeonBlock>, const PlacedBlock*> _placed;  // of that stage's layout
};
