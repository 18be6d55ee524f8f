/*
 * Connects what happens in play to the rules in DoorQuestFlow and DailyQuestFlow, and acts on
 * their answers. A typical function finds the dungeon's quest line, builds a store over the hero's
 * records, asks the flow, and then reminds him of a quest, grants a reward or resets a talk. At
 * start-up it subscribes to cleared stages, quest updates and the game becoming visible; that last
 * event runs the migration, the sync of trust, the pending clears and the daily refresh, in this
 * order. The stores refer into the current hero's save, so they are built where they are needed
 * and mustn't be used after a change of hero.
 */
#include "game/dungeons/quests/dungeon_quests.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/meta/dungeon_doors.hpp"
#include "game/dungeons/meta/dungeon_rewards_table.hpp"
#include "game/dungeons/quests/dungeon_quest_line.hpp"
#include "game/dungeons/quests/dungeon_quest_stores.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/items/gifts.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonQuestsSettings);

void DungeonQuestsSettings::Describe(Fields& f) {
  f("dailyRewardFloor", DailyRewardFloor);
  f("dailyRewardTier", DailyRewardTier);
}

namespace DungeonQuests {
namespace {
bool syncsTrust = false;
Subscription days;  // to the changes of the current calendar

bool HasCharacter() { return bool(Facade::Storage); }
Progress& HeroProgress() { return Facade::Storage->CurrentCharacterStorage().Progress; }

// Gives null without a hero too, so whoever gets a line from it may go on to use HeroProgress.
const DungeonQuestLine* LineOf(Ref<DungeonSettings> dungeon) {
  return HasCharacter() ? DungeonQuestLine::Of(dungeon) : nullptr;
}

DungeonDoorQuest& DoorOf(const DungeonQuestLine& line) { return HeroProgress().Quests.*line.Door; }
DungeonDoorQuestStore DoorStore(const DungeonQuestLine& line) { return DungeonDoorQuestStore(DoorOf(line)); }
bool IsTrusted(const DungeonQuestLine& line) { return line.IsTrusted(HeroProgress().Quests); }

DungeonDailyQuestStore DailyStore(const DungeonSettings& dungeon) {
  return {HeroProgress().DungeonDailyQuests, dungeon.Guid.ToString()};
}

// Wraps the lookup in a function, so that the progress is read when the flow asks for it and not
// before. Without the Meta service the answer is nullopt.
std::function<std::optional<DungeonProgress>()> ProgressIn(Ref<DungeonSettings> dungeon) {
  return [dungeon] { return DungeonServices::Meta ? DungeonServices::Meta->For(dungeon) : std::nullopt; };
}

bool IsWindowSeen(const DungeonSettings& dungeon) {
  const DungeonMeta* known = HeroProgress().DungeonMeta.TryGetItem(dungeon.Guid.ToString());
  return known && known->WindowSeen;
}

bool HasKeyOf(const DungeonQuestLine& line) {
  const auto dungeon = line.Dungeon();
  return dungeon && dungeon->Key && DungeonDoors::HasKey(dungeon);
}

// Takes the rewards and the name by value, because the coroutine may still wait when the caller's
// own variables are gone. The receiver lives in the coroutine for the same reason.
Task<> Grant(std::vector<Reward> rewards, std::string dungeon) {
  SourcedRewardsReceiver receiver(*Facade::RewardsReceiver, ItemSource::DungeonReward, dungeon);
  co_await receiver.ShowReceived(receiver.Receive(AsGifts(std::move(rewards))), Showing::AtEase);
}

// Each step that this moves on raises QuestUpdated, which calls this function again: hence syncsTrust.
void SyncTrust() {
  if (syncsTrust || !HasCharacter()) return;
  syncsTrust = true;
  // Clears the flag however this scope is left; if it stayed set, trust would no longer be synced.
  const Finally done{[] { syncsTrust = false; }};
  Guarded([] {
    for (const DungeonQuestLine& line : DungeonQuestLine::All()) {
      auto door = DoorStore(line);
      DoorQuestFlow::SyncTrust(door, IsTrusted(line));
    }
  });
}

void RefreshDaily(Ref<DungeonSettings> dungeon) {
  if (!LineOf(dungeon) || !DungeonServices::Calendar) return;
  Guarded([&] {
    // The calendar may have no date to give, and then the daily quest stays as it is.
    const auto today = DungeonServices::Calendar->Reading().GenerationDate;
    if (!today) return;
    auto daily = DailyStore(*dungeon);
    // Handed over as a function, so a refresh that needs no new target doesn't have to look up the
    // progress.
    const auto target = [&] { return DailyQuestFlow::PickTarget(ProgressIn(dungeon)()); };
    // When the flow reports a refresh, the count of heard lines goes back to 0, so the person
    // starts again with his first line.
    if (DailyQuestFlow::Refresh(daily, IsWindowSeen(*dungeon), *today, target)) TalkProgress(*dungeon, DailyTalk) = 0;
  });
}

void RefreshDailyQuests() {
  if (!Facade::Gameplay) return;
  for (const auto& dungeon : Facade::Dungeons) RefreshDaily(dungeon);
}

void ApplyPendingClears() {
  // In dungeon mode a pending clear is left in the save. It gets its next chance when the game
  // becomes visible again and GameplayStarted runs.
  if (DungeonHooks::IsDungeonMode()) return;
  for (const auto& dungeon : Facade::Dungeons) {
    if (!LineOf(dungeon)) continue;
    Guarded([&] {
      auto daily = DailyStore(*dungeon);
      DailyQuestFlow::ApplyPending(daily, ProgressIn(dungeon));
    });
  }
}

// A normal stage is passed by its numbers, so stage 2 of level 3 becomes StageKey{3, 2}. An
// endless one has no such target, so it goes in as a default key with the flag set.
void OnStageCleared(Ref<DungeonLevelStageSettings> stage) {
  if (!stage || !stage->Level || !LineOf(stage->Level->Dungeon)) return;
  auto daily = DailyStore(*stage->Level->Dungeon);
  const bool isEndless = DungeonEndless::IsEndless(stage);
  DailyQuestFlow::StageCleared(daily, isEndless ? StageKey() : StageKey{stage->Level->Level, stage->Stage}, isEndless);
}

START_UP(ResetStatics, [] {
  syncsTrust = false;
  days = {};
});
START_UP(BeforeFirstScene, [] {
  DungeonHooks::StageCleared.Add(&OnStageCleared);
  Facade::QuestsManager->QuestUpdated.Add([](Quest&) { SyncTrust(); });
  Gameplay::GameVisible.Add([](Gameplay&) {
    // The migration goes first, so that the sync of trust in GameplayStarted already meets the
    // door quests that it has begun.
    MigrateDoorQuests();
    GameplayStarted();
  });
});
}  // namespace

void GameplayStarted() {
  if (DungeonServices::Calendar) days = DungeonServices::Calendar->Changed.Subscribe(&RefreshDailyQuests);
  SyncTrust();
  // Must come before the refresh: a new daily quest is written over the old record and restores
  // its defaults, which would lose a clear that still waits.
  ApplyPendingClears();
  RefreshDailyQuests();
}

// Gathers the store, the key and the trust for the doors of all quest lines, then lets MigrateOnce
// decide. The mark that it is done lies in the current character's storage, so another character
// is migrated on his own.
int MigrateDoorQuests() {
  if (!HasCharacter()) return 0;
  struct Door {
    DungeonDoorQuestStore Quest;
    bool HasKey, Trusted;
  };
  std::vector<Door> doors;
  for (const DungeonQuestLine& line : DungeonQuestLine::All())
    doors.push_back({DoorStore(line), HasKeyOf(line), IsTrusted(line)});
  auto& isDone = Facade::Storage->CurrentCharacterStorage().CharacterMigrateCache.DungeonDoorQuests;
  return DoorQuestFlow::MigrateOnce([&] { return isDone.Value(); }, [&] { isDone = true; }, doors);
}

// The door

static SubQuest* StepOf(DungeonDoorQuest& quest, DoorQuestStep step) {
  switch (step) {
    case DoorQuestStep::Ask: return &quest.AskAboutTheDoor;
    case DoorQuestStep::Trust: return &quest.EarnTheTrust;
    case DoorQuestStep::Key: return &quest.ReceiveTheKey;
    // No step waits, so the null tells DoorLocked to remind the hero of nothing.
    case DoorQuestStep::None: break;
  }
  return nullptr;
}

void DoorLocked(Ref<DungeonSettings> dungeon) {
  const DungeonQuestLine* line = LineOf(dungeon);
  if (!line) return;
  auto door = DoorStore(*line);
  // A true answer means the flow has dealt with the locked door. Otherwise the hero is reminded of
  // the step that the quest waits for, if there is one.
  if (DoorQuestFlow::DoorLocked(door)) return;
  if (SubQuest* step = StepOf(DoorOf(*line), DoorQuestFlow::WaitingStep(door)))
    Facade::QuestsManager->RemindQuest(*step);
}

void WindowOpened(Ref<DungeonSettings> dungeon) {
  if (!dungeon || !HasCharacter()) return;
  // Read before the flag is set below, or the first opening could no longer be told from later
  // ones.
  const bool wasSeen = IsWindowSeen(*dungeon);
  HeroProgress().DungeonMeta[dungeon->Guid.ToString()].WindowSeen = true;
  if (const DungeonQuestLine* line = LineOf(dungeon)) {
    auto door = DoorStore(*line);
    DoorQuestFlow::WindowOpened(door);
  }
  // On the first opening the daily quest needn't wait for the next change of the calendar. The
  // flag has to be set by now, because RefreshDaily passes it to the flow.
  if (!wasSeen) RefreshDaily(dungeon);
}

DoorQuestBranch DoorBranch(Ref<DungeonSettings> dungeon) {
  const DungeonQuestLine* line = LineOf(dungeon);
  if (!line) return DoorQuestBranch::None;
  auto door = DoorStore(*line);
  return DoorQuestFlow::Branch(door, IsTrusted(*line));
}

void AskHeard(Ref<DungeonSettings> dungeon) {
  const DungeonQuestLine* line = LineOf(dungeon);
  if (!line) return;
  auto door = DoorStore(*line);
  DoorQuestFlow::AskHeard(door, IsTrusted(*line));
}

Task<> KeyHeardAsync(Ref<DungeonSettings> dungeon) {
  const DungeonQuestLine* line = LineOf(dungeon);
  if (!line) co_return;
  auto door = DoorStore(*line);
  // The flow is asked before anything is granted, and if it refuses, the hero gets no key.
  if (!DoorQuestFlow::KeyHeard(door)) co_return;
  if (dungeon->Key)
    co_await Grant({Reward(dungeon->Key, 1)}, std::string(dungeon->AssetName()));
  else
    Log::Warning("[DungeonQuests] {} has no key to give", dungeon->AssetName());
}

// The daily quest

bool CanClaimDaily(Ref<DungeonSettings> dungeon) {
  if (!LineOf(dungeon)) return false;
  auto daily = DailyStore(*dungeon);
  return DailyQuestFlow::CanClaim(daily);
}

Task<> ClaimDailyAsync(Ref<DungeonSettings> dungeon) {
  if (!CanClaimDaily(dungeon)) co_return;
  // Loaded before the quest is claimed, so a reward that can't be loaded leaves the claim open for
  // another try.
  std::vector<Reward> rewards = co_await LoadDailyRewardsAsync(dungeon);
  if (rewards.empty()) {
    Log::Warning("[DungeonQuests] no daily reward for {}, the claim waits", dungeon->AssetName());
    co_return;
  }
  // The hero may have been unloaded during the wait. The store is built only now, since one from
  // before the wait could refer to a save that is gone.
  if (!HasCharacter()) co_return;
  auto daily = DailyStore(*dungeon);
  // Asks the flow again, as another claim may have gone through while the rewards were loading.
  if (!DailyQuestFlow::Claim(daily)) co_return;
  TalkProgress(*dungeon, DailyTalk) = 0;
  co_await Grant(std::move(rewards), std::string(dungeon->AssetName()));
  RefreshDaily(dungeon);
}

// A failed load is logged and becomes null, which LoadDailyRewardsAsync turns into an empty list
// and ClaimDailyAsync into a claim that waits.
static Task<Ptr<DungeonQuestsSettings>> LoadSettingsAsync() {
  try {
    co_return co_await Assets::Load<DungeonQuestsSettings>(DungeonQuestsSettings::Address).Wait();
  } catch (const std::exception& error) { Log::Exception(error); }
  co_return nullptr;
}

Task<std::vector<Reward>> LoadDailyRewardsAsync(Ref<DungeonSettings> dungeon) {
  const auto settings = co_await LoadSettingsAsync();
  if (!settings || !dungeon || !dungeon->Rewards) co_return {};
  const DungeonRewardsTable& table = *dungeon->Rewards;
  const int floor = settings->DailyRewardFloor, tier = settings->DailyRewardTier;
  const BountyTable& bounty = *table.Bounty();
  // With the defaults, floor 1 and tier 2, this asks for the third tier of floor 1, as tiers count
  // from 0. A table without that tier gives an empty list.
  if (!bounty.HasTier(floor, tier)) co_return {};
  co_return table.TryToRewards(bounty.GetTier(floor, tier)).value_or(std::vector<Reward>());
}

// The key joins the dungeon's GUID, "-dungeon-" and the branch, so the talks "ask", "key" and
// "daily" of one dungeon are counted apart. Another format would no longer find the counts in
// existing saves.
ObservableProperty<int>& TalkProgress(const DungeonSettings& dungeon, std::string_view branch) {
  return HeroProgress().NpcTalks[fmt::format("{}-dungeon-{}", dungeon.Guid.ToString(), branch)].Progress;
}
}  // namespace DungeonQuests
