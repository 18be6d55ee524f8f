// What the hero has reached in the dungeons this week.
#pragma once
#include <memory>
#include <optional>

#include "engine/core/event.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"
#include "game/dungeons/logic/week/daily_chests.hpp"
#include "game/dungeons/logic/week/dungeon_progress.hpp"

class DungeonSettings;

class IDungeonMeta {
 public:
  virtual ~IDungeonMeta() = default;

  Event<Ref<DungeonSettings>, StageKey, StarMask> StarsChanged;
  Event<Ref<DungeonSettings>, int, int> TierClaimed;  // floor, tier index
  Event<Ref<DungeonSettings>, StageKey, PickedObjective> StarCommitted;

  // Returns the hero's progress in the dungeon, to be used at once. Nullopt without a save or a dungeon.
  virtual std::optional<DungeonProgress> For(Ref<DungeonSettings> dungeon) = 0;

  // `DailyChests` returns the chests that the hero has opened under the plan that he plays. `BeginPlan` forgets the
  // chests of any other plan, but only while a trusted day is known. It is called only when he enters a stage, before
  // the rooms are created, so an opened chest stays open until he enters a stage of another week.
  virtual void BeginPlan(Ref<DungeonSettings> dungeon, DungeonDate plan) = 0;
  virtual std::shared_ptr<const IDailyChestStore> DailyChests(Ref<DungeonSettings> dungeon) = 0;

  virtual Task<bool> ClaimTierAsync(Ref<DungeonSettings> dungeon, int floor, int tierIndex) = 0;
  virtual void MarkVisit(Ref<DungeonSettings> dungeon) = 0;
  virtual WeekNotice PickWeekNotice(Ref<DungeonSettings> dungeon, bool weekFlippedWhileOpen) = 0;
  virtual void AcknowledgeWeekNotice(Ref<DungeonSettings> dungeon) = 0;
};
