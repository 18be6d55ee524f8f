// A dungeon's daily quest: clear a stage, then claim the reward. A quest that waits for its claim is kept until then;
// any other gives way to the next day's.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "game/dungeons/logic/dungeon_date.hpp"
#include "game/dungeons/logic/stage_key.hpp"
#include "game/dungeons/logic/week/dungeon_progress.hpp"
#include "game/dungeons/logic/week/quest_step.hpp"

// What a daily quest asks for: a stage, or any endless one.
class DailyTarget {
 public:
  static DailyTarget Endless() { return DailyTarget(std::nullopt); }
  static DailyTarget At(StageKey stage);  // throws std::out_of_range if the stage isn't valid

  bool IsEndless() const { return !_stage; }
  StageKey Stage() const { return _stage.value_or(StageKey{}); }  // of a target that isn't endless

  // True for the stage itself, any later one, and any endless one.
  bool IsMetBy(StageKey cleared, bool clearedIsEndless) const;
  std::string ToString() const { return _stage ? _stage->ToString() : "Endless"; }

  friend bool operator==(const DailyTarget&, const DailyTarget&) = default;

 private:
  explicit DailyTarget(std::optional<StageKey> stage) : _stage(stage) {}

  std::optional<StageKey> _stage;
};

class IDailyQuestStore {
 public:
  virtual ~IDailyQuestStore() = default;

  // All values are those of the quest that was created last, if `Exists` is true.
  virtual bool Exists() const = 0;
  virtual DungeonDate Date() const = 0;
  virtual DailyTarget Target() const = 0;
  virtual IQuestStep& Quest() = 0;
  virtual IQuestStep& ClearStage() = 0;
  virtual IQuestStep& ClaimReward() = 0;
  virtual bool ClearPending() const = 0;  // the target is met, but ApplyPending has yet to complete the step
  virtual void SetClearPending(bool pending) = 0;
  virtual bool Rewarded() const = 0;
  virtual void SetRewarded(bool rewarded) = 0;

  virtual void Create(DungeonDate date, const DailyTarget& target) = 0;  // resets all other values
};

namespace DailyQuestFlow {
// Returns the first stage that isn't completed in this cycle, or an endless one if all are.
DailyTarget PickTarget(const std::optional<DungeonProgress>& progress);

bool IsWaitingForClaim(IDailyQuestStore& quest);
bool CanClaim(IDailyQuestStore& quest);

// Starts today's quest once the player has seen the dungeon's window. Returns whether it did.
bool Refresh(IDailyQuestStore& quest, bool windowSeen, DungeonDate today, const std::function<DailyTarget()>& target);

// Only records that the target is met. ApplyPending completes the step after the run.
bool StageCleared(IDailyQuestStore& quest, StageKey cleared, bool clearedIsEndless);
bool ApplyPending(IDailyQuestStore& quest, const std::function<std::optional<DungeonProgress>()>& progress);
bool IsTargetCompleted(const DailyTarget& target, const std::optional<DungeonProgress>& progress);

bool Claim(IDailyQuestStore& quest);  // if true, the caller must hand out the reward
}  // namespace DailyQuestFlow
