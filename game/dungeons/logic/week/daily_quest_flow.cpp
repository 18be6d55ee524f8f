/*
 * Moves a daily quest from an active ClearStage through an active ClaimReward to its end, with all
 * state kept in the store. Refresh creates the quest, StageCleared marks it as pending,
 * ApplyPending turns that mark or a completed stage in the progress into a completed step, and
 * Claim closes it. Each of these checks the state first and returns false when it isn't its turn.
 */
#include "game/dungeons/logic/week/daily_quest_flow.hpp"

#include <stdexcept>

using enum QuestStepState;

DailyTarget DailyTarget::At(StageKey stage) {
  if (!stage.IsValid()) throw std::out_of_range("stage");
  return DailyTarget(stage);
}

// An endless clear meets every target, but an endless target is met by nothing else, because it
// has no stage to compare with.
bool DailyTarget::IsMetBy(StageKey cleared, bool clearedIsEndless) const {
  return clearedIsEndless || (_stage && cleared.IsValid() && cleared >= *_stage);
}

DailyTarget DailyQuestFlow::PickTarget(const std::optional<DungeonProgress>& progress) {
  for (int floor = 1; floor <= StageKey::Floors; ++floor)
    for (int stage = 1; stage <= StageKey::StagesPerFloor; ++stage)
      if (!progress || !progress->IsCompleted({floor, stage})) return DailyTarget::At({floor, stage});
  return DailyTarget::Endless();
}

// A pending clear counts as well. Otherwise Refresh could replace a quest whose target was met but
// not yet applied.
bool DailyQuestFlow::IsWaitingForClaim(IDailyQuestStore& quest) {
  return quest.Exists() && !quest.Rewarded() && (quest.ClearPending() || QuestSteps::IsCompleted(quest.ClearStage()));
}

bool DailyQuestFlow::CanClaim(IDailyQuestStore& quest) {
  return quest.Exists() && QuestSteps::IsActive(quest.ClaimReward()) && !quest.Rewarded();
}

bool DailyQuestFlow::Refresh(IDailyQuestStore& quest, bool windowSeen, DungeonDate today,
                             const std::function<DailyTarget()>& target) {
  if (!windowSeen || !today.IsValid()) return false;
  // Any other date lets the quest be replaced, an earlier one included, unless it waits for its
  // claim.
  if (quest.Exists() && quest.Date() == today) return false;
  if (IsWaitingForClaim(quest)) return false;
  // The target is worked out only here, so calls that return early never run the callback.
  quest.Create(today, target());
  quest.ClearStage().Set(Active);
  return true;
}

bool DailyQuestFlow::StageCleared(IDailyQuestStore& quest, StageKey cleared, bool clearedIsEndless) {
  if (!quest.Exists() || quest.ClearPending() || !QuestSteps::IsActive(quest.ClearStage())) return false;
  if (!quest.Target().IsMetBy(cleared, clearedIsEndless)) return false;
  quest.SetClearPending(true);
  return true;
}

bool DailyQuestFlow::ApplyPending(IDailyQuestStore& quest,
                                  const std::function<std::optional<DungeonProgress>()>& progress) {
  if (!quest.Exists()) return false;
  // The progress is fetched only if the step is active, nothing is pending and the target is a
  // stage. An endless target can be completed by the pending mark alone.
  bool cleared =
      QuestSteps::IsActive(quest.ClearStage()) &&
      (quest.ClearPending() || (!quest.Target().IsEndless() && IsTargetCompleted(quest.Target(), progress())));
  if (cleared) {
    quest.ClearStage().Set(Completed);
    quest.ClaimReward().Set(Active);
  }
  // Dropped even when the step wasn't active, so that an old mark doesn't linger.
  if (quest.ClearPending()) quest.SetClearPending(false);
  return cleared;
}

bool DailyQuestFlow::IsTargetCompleted(const DailyTarget& target, const std::optional<DungeonProgress>& progress) {
  if (!progress || target.IsEndless()) return false;
  // Starts at the target's floor; IsMetBy then leaves out the stages of that floor that come
  // before the target.
  for (int floor = target.Stage().Floor; floor <= StageKey::Floors; ++floor)
    for (int stage = 1; stage <= StageKey::StagesPerFloor; ++stage)
      if (target.IsMetBy({floor, stage}, false) && progress->IsCompleted({floor, stage})) return true;
  return false;
}

bool DailyQuestFlow::Claim(IDailyQuestStore& quest) {
  if (!CanClaim(quest)) return false;
  // From here on CanClaim is false, so a second call can't lead to a second reward.
  quest.SetRewarded(true);
  quest.ClaimReward().Set(Completed);
  quest.Quest().Set(Completed);
  return true;
}
