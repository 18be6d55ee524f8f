// The progress that the hero has made in each dungeon this week: begins new weeks, pays for stars, and keeps the stars
// of cleared stages.
#pragma once
#include <set>

#include "engine/core/function_ref.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/meta/dungeon_calendar.hpp"
#include "game/dungeons/meta/dungeon_rewards_table.hpp"

class DungeonLevelStageSettings;

class DungeonMetaService : public Entity, public IDungeonMeta {
 public:
  explicit DungeonMetaService(DungeonCalendar& calendar) : _calendar(&calendar) {}

  static void Boot();  // makes the services, when the game starts

  std::optional<DungeonProgress> For(Ref<DungeonSettings> dungeon) override;

  // If a week has ended according to a trusted clock, clears its progress and mails the rewards that weren't claimed.
  // Called when the calendar changes, and when a hero enters the world, since he may have been away for long.
  void EndPastWeeks();
  void EndPastWeek(Ref<DungeonSettings> dungeon);

  void BeginPlan(Ref<DungeonSettings> dungeon, DungeonDate plan) override;
  std::shared_ptr<const IDailyChestStore> DailyChests(Ref<DungeonSettings> dungeon) override;

  void MarkVisit(Ref<DungeonSettings> dungeon) override;
  WeekNotice PickWeekNotice(Ref<DungeonSettings> dungeon, bool weekFlippedWhileOpen) override;
  void AcknowledgeWeekNotice(Ref<DungeonSettings> dungeon) override;

  // Completes when the player has closed the window with the rewards. Returns false if nothing could be claimed.
  Task<bool> ClaimTierAsync(Ref<DungeonSettings> dungeon, int floor, int tierIndex) override;
  std::optional<Task<>> ClaimTier(Ref<DungeonSettings> dungeon, int floor, int tierIndex, bool showWindow);

  // Whether another week has begun since the run did. Its stage has other rooms and objectives now, so the run earns no
  // stars.
  bool HasWeekOfRunEnded(Ref<DungeonSettings> dungeon);

  void OnRunStarted(DungeonLevelStageSettings& stage);
  void OnStageCleared(Ref<DungeonLevelStageSettings> stage);
  void CommitClear(Ref<DungeonSettings> dungeon, StageKey stage, double seconds);

 private:
  std::optional<DungeonProgress> InThisWeek(Ref<DungeonSettings> dungeon);  // like For, but ends a past week first
  void EnsureWeek(DungeonProgress& progress, const std::string& dungeon, Ref<const DungeonRewardsTable> table);
  void EndWeekOnce(FunctionRef<void()> end);
  void TellStars(Ref<DungeonSettings> dungeon, StageKey stage, StarMask stars);
  Task<> Grant(std::vector<Reward> rewards, bool showWindow);

  Ref<DungeonCalendar> _calendar;
  std::optional<int> _weekOfRun;  // nullopt if no trusted day was known when the run began
  std::set<Guid> _known;          // dungeons whose cycle settings were given to the calendar, which they all share

  struct Stars {
    Ref<DungeonSettings> Dungeon;
    StageKey Stage;
    StarMask Mask;
  };
  bool _endsWeek = false;
  std::vector<Stars> _untold;  // star changes, held back while a week ends
};
