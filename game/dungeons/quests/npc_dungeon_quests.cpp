/*
 * Lets a person talk about his dungeon one line at a time and moves its quest on when he is done.
 * CurrentBranch picks the talk from the state of the quests, and Refresh shows or hides the entry
 * to match whenever a quest changes or the hero comes or goes. Talk counts and shows a line, and
 * after the last one Finish hands over to DungeonQuests. The count lies in the save, so a talk can
 * go on where it stopped, and _talk cancels the line in progress.
 */
#include "game/dungeons/quests/npc_dungeon_quests.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "game/animation/character_animator.hpp"
#include "game/dungeons/quests/dungeon_quests.hpp"
#include "game/npcs/conversation.hpp"
#include "game/npcs/npc_interactable_base.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(NpcDungeonQuests);

namespace {
struct Talks {
  std::string_view Progress;  // part of the key in the save
  std::string_view Lines;     // part of the keys of the lines
};
// The names for the save and for the texts differ, as "ask" and "door" do, so neither can be
// derived from the other.
Talks TalksOf(NpcDungeonQuests::Branch branch) {
  using enum NpcDungeonQuests::Branch;
  switch (branch) {
    case Ask: return {DungeonQuests::AskTalk, "door"};
    case Key: return {DungeonQuests::KeyTalk, "door-key"};
    case Daily: return {DungeonQuests::DailyTalk, "dungeon-daily"};
    case None: break;
  }
  return {};
}
}  // namespace

void NpcDungeonQuests::Describe(Fields& f) {
  f("npc", _npc, Fill::Self);
  f("dungeon", _dungeon, Fill::Required);
}

void NpcDungeonQuests::Validate(Checker& check) const {
  check.Expect(Line() != nullptr, "speaks of a dungeon that no quest leads to");
  if (!Line()) return;
  // Builds the same keys that Talk will use, so a text that is missing shows up here and not in
  // the middle of a talk.
  for (const Branch branch : {Branch::Ask, Branch::Key, Branch::Daily})
    for (int i = 0; i < LineCount(branch); ++i)
      check.Expect(bool(Localisation::Text("NPC Talks", ::Name(KeyOf(branch, i)))),
                   "says \"" + KeyOf(branch, i) + "\", which \"NPC Talks\" hasn't");
}

// What there is to say

NpcDungeonQuests::Branch NpcDungeonQuests::CurrentBranch() const {
  // The door comes before the daily quest: the claim is considered only when the door has nothing
  // to say. A person whom the hero hasn't met yet says nothing at all.
  const DungeonQuestLine* line = Line();
  if (!line || !Facade::Storage || !line->NpcMet(HeroQuests())) return Branch::None;
  switch (DungeonQuests::DoorBranch(_dungeon)) {
    case DoorQuestBranch::Ask: return Branch::Ask;
    case DoorQuestBranch::Key: return Branch::Key;
    case DoorQuestBranch::None: break;
  }
  return DungeonQuests::CanClaimDaily(_dungeon) ? Branch::Daily : Branch::None;
}

// Needs a line, so check Line() first. Branch::None would get the count of the daily talk.
int NpcDungeonQuests::LineCount(Branch branch) const {
  return branch == Branch::Ask ? Line()->AskLines : branch == Branch::Key ? Line()->KeyLines : Line()->DailyLines;
}

ObservableProperty<int>& NpcDungeonQuests::Heard(Branch branch) const {
  return DungeonQuests::TalkProgress(*_dungeon, TalksOf(branch).Progress);
}

// The index counts from 0 but the texts from 1: index 1 of the Key branch gives the prefix
// followed by "-door-key-2".
std::string NpcDungeonQuests::KeyOf(Branch branch, int index) const {
  return fmt::format("{}-{}-{}", Line()->NpcTalkPrefix, TalksOf(branch).Lines, index + 1);
}

Ref<IInteractable> NpcDungeonQuests::Interactable() { return _npc; }
Task<Ptr<Sprite>> NpcDungeonQuests::IconProvider() { return AssetRef<Sprite>("function_icon_talk_1").LoadSafe(); }

LocString NpcDungeonQuests::Name() const {
  if (CurrentBranch() == Branch::Daily) return {"Master", "Dungeon Button"};
  // Falls back to the line of DeadForest, so there is a button text even if the dungeon has no
  // line of its own.
  const DungeonQuestLine* line = Line() ? Line() : DungeonQuestLine::Of(DungeonQuestLineId::DeadForest);
  return {"Master", ::Name(line->DoorButtonKey)};
}

// When it is said

void NpcDungeonQuests::OnEnabled() {
  _npc->PlayerDetected.Add(this, &NpcDungeonQuests::OnPlayerDetected);
  _npc->PlayerLost.Add(this, &NpcDungeonQuests::OnPlayerLost);
  Facade::QuestsManager->QuestUpdated.Add(this, &NpcDungeonQuests::OnQuestUpdated);
  Refresh();
}

void NpcDungeonQuests::OnDisabled() {
  // The person may be gone before this component is disabled.
  if (_npc) {
    _npc->PlayerDetected.Remove(this, &NpcDungeonQuests::OnPlayerDetected);
    _npc->PlayerLost.Remove(this, &NpcDungeonQuests::OnPlayerLost);
    _npc->SetInteractionVisible(*this, false);
  }
  Facade::QuestsManager->QuestUpdated.Remove(this, &NpcDungeonQuests::OnQuestUpdated);
  StopTalking();
}

void NpcDungeonQuests::Refresh() {
  if (_npc) _npc->SetInteractionVisible(*this, CurrentBranch() != Branch::None);
}

// Empties _talk before it cancels, so code that runs because of the cancel finds no talk in
// progress. Talk keeps its own copy of the source, by which it notices the cancel.
void NpcDungeonQuests::StopTalking() { std::exchange(_talk, {}).Cancel(); }

Task<> NpcDungeonQuests::Talk() {
  const Branch branch = CurrentBranch();
  // The quests may have changed since the entry was shown, so it is brought up to date instead.
  if (branch == Branch::None) {
    Refresh();
    co_return;
  }
  // True if the lines were heard but the branch is still open, for example when no daily reward
  // could be loaded.
  const bool repeatsHimself = Heard(branch) >= LineCount(branch);
  if (repeatsHimself && Facade::DialogueOverlay->EndLineBefore(this)) co_return;
  StopTalking();
  const CancelSource talk = _talk = CancelSource::New();
  _npc->Talk(talk);

  const int last = LineCount(branch) - 1, line = std::min(Heard(branch).Value(), last);
  // Counted before the line is shown, so that OnPlayerLost sees a talk that has begun even if the
  // hero leaves during its first line.
  Heard(branch) += 1;
  const auto said = Facade::DialogueOverlay->Show(_npc.As<ICharacter>(), TalkList::Entry(KeyOf(branch, line)),
                                                  {.NextDialogueInteraction = this});
  co_await said->WaitForCompletion();
  if (!talk.Cancelled()) {  // cancelled: the hero has left, or asked for the next line
    StopTalking();
    if (_npc && _npc->Animator()) _npc->Animator()->SetLocked(false);
  }
  // Also reached when the line was cut short, so hurrying through the last line still moves the
  // quest on.
  if (line == last) co_await Finish(branch);
  // The component may have been destroyed during the waits.
  if (Alive()) Refresh();
}

Task<> NpcDungeonQuests::Finish(Branch branch) {
  switch (branch) {
    case Branch::Ask: DungeonQuests::AskHeard(_dungeon); break;
    case Branch::Key: co_await DungeonQuests::KeyHeardAsync(_dungeon); break;
    case Branch::Daily: co_await DungeonQuests::ClaimDailyAsync(_dungeon); break;
    case Branch::None: break;
  }
}

void NpcDungeonQuests::OnPlayerDetected(PlayerInteractor&) {
  if (const auto line = DialogueToken::Of(_npc.As<ICharacter>())) line->TryContinue();
  Refresh();
}

// If the hero walks away once the first line has begun, he has heard enough.
Task<> NpcDungeonQuests::OnPlayerLost(PlayerInteractor&) {
  if (const auto line = DialogueToken::Of(_npc.As<ICharacter>())) line->Hide();
  StopTalking();
  const Branch branch = CurrentBranch();
  if (branch != Branch::None && Heard(branch) > 0) co_await Finish(branch);
  if (Alive()) Refresh();
}
