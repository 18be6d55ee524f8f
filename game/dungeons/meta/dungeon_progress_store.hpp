// What a hero has reached in one dungeon, in his save. The rules are in DungeonProgress.
#pragma once
#include <string>

#include "game/dungeons/logic/week/dungeon_progress.hpp"
#include "game/save/schema/hero/progress.hpp"

// Binds the progress rules to the save of one dungeon. The object itself holds just the dungeon's
// key, a callback and the function that finds the Progress, so one store can stay in use while the
// hero behind it changes. Cycle, stage and notice calls go through Meta(); completion goes to
// _progress() directly.
class DungeonProgressStore : public IDungeonProgressStore {
 public:
  using ProgressSource = Progress& (*)();  // called each time, since the player may switch heroes
  static Progress& CurrentProgress();      // of the hero who is played

  using StarsChangedCallback = Callback<void(StageKey, StarMask)>;  // called after stars were stored
  // A plain function pointer can't carry state: another source has to be a free function or a
  // lambda without captures.
  explicit DungeonProgressStore(std::string dungeon, StarsChangedCallback starsChanged = {},
                                ProgressSource progress = &CurrentProgress)
      : _dungeon(std::move(dungeon)), _starsChanged(std::move(starsChanged)), _progress(progress) {}

  std::optional<int> CycleId() const override;
  void SetCycleId(int cycleId) override;

  StarMask GetStars(StageKey stage) const override;
  void SetStars(StageKey stage, StarMask stars) override;
  bool IsTierClaimed(int floor, int tierIndex) const override;
  void SetTierClaimed(int floor, int tierIndex, bool claimed) override;
  StageRecord GetRecord(StageKey stage) const override;
  void SetRecord(StageKey stage, const StageRecord& record) override;
  bool IsCompleted(StageKey stage) const override;
  void SetCompleted(StageKey stage, bool completed) override;

  std::optional<DungeonDate> LastVisit() const override;
  void SetLastVisit(std::optional<DungeonDate> day) override;

  std::optional<::NewWeekNotice> NewWeekNotice() const override;
  void SetNewWeekNotice(const std::optional<::NewWeekNotice>& notice) override;
  // Seen is separate from the notice. SetNewWeekNotice doesn't touch it, so a new notice keeps the
  // old value until SetWeekNoticeSeen is called.
  bool WeekNoticeSeen() const override { return Meta().NewWeek.Seen; }
  void SetWeekNoticeSeen(bool seen) override { Meta().NewWeek.Seen = seen; }

 private:
  DungeonMeta& Meta() const { return _progress().DungeonMeta[_dungeon]; }
  // Null if nothing was stored for the stage.
  DungeonMetaStage* TryGetStage(StageKey stage) const { return Meta().Stages.TryGetItem(stage.ToString()); }

  std::string _dungeon;
  StarsChangedCallback _starsChanged;
  ProgressSource _progress;
};
