/*
 * Advances the door quest one step at a time, from the first try of the locked door to the opened
 * window. The steps and the KeyGiven flag live in the store, and the functions react to events in
 * whatever state they find it. Most changes go through a guarded move, so a repeated event doesn't
 * set a finished step back.
 */
#include "game/dungeons/logic/week/door_quest_flow.hpp"

using enum QuestStepState;
using namespace QuestSteps;

namespace {
// Does nothing unless the step is in `from`, which lets callers list moves without checking each
// one.
void Move(IQuestStep& step, QuestStepState from, QuestStepState to) {
  if (step.State() == from) step.Set(to);
}
}  // namespace

bool DoorQuestFlow::IsWaitingForTheNpc(IDoorQuestStore& quest) {
  return IsActive(quest.AskAboutTheDoor()) || IsActive(quest.EarnTheTrust()) || IsActive(quest.ReceiveTheKey());
}

// Trust alone picks the branch, so a trusted player gets the key even while the step to ask is
// still active.
DoorQuestBranch DoorQuestFlow::Branch(IDoorQuestStore& quest, bool trusted) {
  if (quest.KeyGiven() || !IsWaitingForTheNpc(quest)) return DoorQuestBranch::None;
  return trusted ? DoorQuestBranch::Key : DoorQuestBranch::Ask;
}

DoorQuestStep DoorQuestFlow::WaitingStep(IDoorQuestStore& quest) {
  if (quest.KeyGiven()) return DoorQuestStep::None;
  if (IsActive(quest.AskAboutTheDoor())) return DoorQuestStep::Ask;
  if (IsActive(quest.EarnTheTrust())) return DoorQuestStep::Trust;
  if (IsActive(quest.ReceiveTheKey())) return DoorQuestStep::Key;
  return DoorQuestStep::None;
}

bool DoorQuestFlow::DoorLocked(IDoorQuestStore& quest) {
  // The step is set only while the quest hasn't begun; later tries of the door return false.
  return IsNone(quest.Quest()) && quest.AskAboutTheDoor().Set(Active);
}

void DoorQuestFlow::AskHeard(IDoorQuestStore& quest, bool trusted) {
  Move(quest.AskAboutTheDoor(), Active, Completed);
  Move(quest.EarnTheTrust(), None, Active);
  // For a player who is trusted already, this completes the trust step just activated and
  // activates the key step in the same call.
  SyncTrust(quest, trusted);
}

bool DoorQuestFlow::SyncTrust(IDoorQuestStore& quest, bool trusted) {
  if (!trusted || !IsActive(quest.EarnTheTrust())) return false;
  quest.EarnTheTrust().Set(Completed);
  Move(quest.ReceiveTheKey(), None, Active);
  return true;
}

bool DoorQuestFlow::KeyHeard(IDoorQuestStore& quest) {
  // Read before the flag is set below, so only the first call returns true.
  bool first = !quest.KeyGiven();
  Move(quest.AskAboutTheDoor(), Active, Completed);
  // If the player was trusted before asking, this step is still None and stays so.
  Move(quest.EarnTheTrust(), Active, Completed);
  quest.ReceiveTheKey().Set(Completed);
  quest.SetKeyGiven(true);
  Move(quest.OpenTheDoor(), None, Active);
  return first;
}

bool DoorQuestFlow::WindowOpened(IDoorQuestStore& quest) {
  if (!IsActive(quest.OpenTheDoor())) return false;
  quest.OpenTheDoor().Set(Completed);
  quest.Quest().Set(Completed);
  return true;
}

// Takes the same path as a try of the door, so a quest already under way is left alone.
bool DoorQuestFlow::Migrate(IDoorQuestStore& quest, bool hasKey, bool trusted) {
  return trusted && !hasKey && DoorLocked(quest);
}
