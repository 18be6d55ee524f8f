// Turns a dungeon into the progress that the hero has made in it this week: begins new weeks, pays for stars, and keeps
// the stars of cleared stages.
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

  // The stars of a week that is over go, and a letter brings what they had earned; only by a trusted clock. It comes by
  // itself when the calendar changes and when a hero comes into the world, who may have been away for long.
  void EndPastWeeks();
  void EndPastWeek(Ref<DungeonSettings> dungeon);

  void BeginPlan(Ref<DungeonSettings> dungeon, DungeonDate plan) override;
  std::shared_ptr<const IDailyChestStore> DailyChests(Ref<DungeonSettings> dungeon) override;

  void MarkVisit(Ref<DungeonSettings> dungeon) override;
  WeekNotice PickWeekNotice(Ref<DungeonSettings> dungeon, bool weekFlippedWhileOpen) override;
  void AcknowledgeWeekNotice(Ref<DungeonSettings> dungeon) override;

  // Ends when the player has closed the window that shows him what he got. False if there was nothing to claim.
  Task<bool> ClaimTierAsync(Ref<DungeonSettings> dungeon, int floor, int tierIndex) override;
  std::optional<Task<>> ClaimTier(Ref<DungeonSettings> dungeon, int floor, int tierIndex, bool showWindow);

  // Whether another week has begun since the run did. Its stage has other rooms and objectives now, so what the run
  // reaches counts for neither.
  bool HasWeekOfRunEnded(Ref<DungeonSettings> dungeon);

  void OnRunStarted(DungeonLevelStageSettings& stage);
  void OnStageCleared(Ref<DungeonLevelStageSettings> stage);
  void CommitClear(Ref<DungeonSettings> dungeon, StageKey stage, double seconds);

 private:
  std::optional<DungeonProgress> InThisWeek(Ref<DungeonSettings> dungeon);  // for changes, which never go to a past one
  void EnsureWeek(DungeonProgress& progress, const std::string& dungeon, Ref<const DungeonRewardsTable> table);
  void EndWeekOnce(FunctionRef<void()> end);
  void TellStars(Ref<DungeonSettings> dungeon, StageKey stage, StarMask stars);
  Task<> Grant(std::vector<Reward> rewards, bool showWindow);

  Ref<DungeonCalendar> _calendar;
  std::optional<int> _weekOfRun;  // none as long as no clock was trusted
  std::set<Guid> _known;          // dungeons whose weeks the calendar, which serves them all, has taken over

  struct Stars {
    Ref<DungeonSettings> Dungeon;
    StageKey Stage;
    StarMask Mask;
  };
  bool _endsWeek = false;
  std::vector<Stars> _untold;  // changes at the end of a week
};
