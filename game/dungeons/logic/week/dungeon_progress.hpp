// What the player has reached in one dungeon this week: stars, best runs, completed stages, claimed bounty tiers. A new
// cycle starts all of it afresh.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "game/dungeons/logic/stage_key.hpp"
#include "game/dungeons/logic/star_mask.hpp"
#include "game/dungeons/logic/week/bounty_table.hpp"
#include "game/dungeons/logic/week/new_week.hpp"
#include "game/dungeons/logic/week/week_leftover.hpp"

struct StageRecord {
  std::optional<double> BestSeconds;
  StarMask BestStars = StarMask::None;

  friend bool operator==(const StageRecord&, const StageRecord&) = default;
};

enum class TierState { Locked, ToCollect, Collected };

// Stores the progress of one dungeon without checking it: the rules are in DungeonProgress.
class IDungeonProgressStore {
 public:
  virtual ~IDungeonProgressStore() = default;

  virtual std::optional<int> CycleId() const = 0;  // the cycle that the progress belongs to
  virtual void SetCycleId(int cycleId) = 0;

  virtual StarMask GetStars(StageKey stage) const = 0;
  virtual void SetStars(StageKey stage, StarMask stars) = 0;
  virtual bool IsTierClaimed(int floor, int tierIndex) const = 0;
  virtual void SetTierClaimed(int floor, int tierIndex, bool claimed) = 0;
  virtual StageRecord GetRecord(StageKey stage) const = 0;
  virtual void SetRecord(StageKey stage, const StageRecord& record) = 0;
  virtual bool IsCompleted(StageKey stage) const = 0;
  virtual void SetCompleted(StageKey stage, bool completed) = 0;

  // The last day of this cycle on which the player opened the dungeon's window or entered a stage.
  virtual std::optional<DungeonDate> LastVisit() const = 0;
  virtual void SetLastVisit(std::optional<DungeonDate> day) = 0;

  virtual std::optional<::NewWeekNotice> NewWeekNotice() const = 0;  // the one that the player has yet to see
  virtual void SetNewWeekNotice(const std::optional<::NewWeekNotice>& notice) = 0;
  virtual bool WeekNoticeSeen() const = 0;
  virtual void SetWeekNoticeSeen(bool seen) = 0;
};

struct WeekNotice {
  WeekNoticeKind Kind = WeekNoticeKind::None;
  NewWeekPlan Plan;
};

// The rules for a stored progress and a bounty table. Cheap to create whenever it is needed. Floors, stages and tiers
// that don't exist are locked, without stars and never completed.
class DungeonProgress {
 public:
  DungeonProgress(std::shared_ptr<IDungeonProgressStore> store, std::shared_ptr<const BountyTable> bounty);

  IDungeonProgressStore& Store() const { return *_store; }
  const BountyTable& Bounty() const { return *_bounty; }

  StarMask Stars(StageKey stage) const;
  int FloorStars(int floor) const;
  int TotalStars() const;

  TierState GetTierState(int floor, int tierIndex) const;
  bool AllTiersCollected(int floor) const;

  // Claims a tier and returns its rewards, or nullopt if it can't be collected. The caller must have checked that the
  // clock is trusted.
  std::optional<RewardBundle> TryClaimTier(int floor, int tierIndex);

  // Keeps the better time and the greater number of stars, independently of each other. Returns whether the record has
  // changed.
  bool SubmitClear(StageKey stage, double seconds, StarMask stars);
  StageRecord Record(StageKey stage) const;

  bool IsCompleted(StageKey stage) const;
  bool MarkCompleted(StageKey stage);  // false if it was completed already
  bool IsUnlocked(StageKey stage, int lastStageOfPreviousFloor) const;

  // Whether anything was reached or claimed in the stored cycle.
  bool HasCycleProgress() const;

  // If the stored cycle isn't the current one, clears the progress and returns true. An older cycle with progress
  // leaves a notice first and, if it had stars, is passed to `leftover`. If no cycle is stored yet, the progress counts
  // for the current one.
  bool EnsureCycle(int currentCycleId, const std::function<void(const WeekLeftover&)>& leftover = {});
  WeekLeftover Leftover() const;

  void MarkVisit(DungeonDate today);
  std::optional<NewWeekNotice> TryGetNewWeekNotice() const { return _store->NewWeekNotice(); }
  WeekNotice PickWeekNotice(DungeonDate today, const CycleSettings& settings, bool weekFlippedWhileOpen) const;
  void AcknowledgeWeekNotice();

 private:
  bool IsTierInRange(int floor, int tierIndex) const;
  int TiersToScan() const;
  void ClearCycleProgress();

  std::shared_ptr<IDungeonProgressStore> _store;
  std::shared_ptr<const BountyTable> _bounty;
};
