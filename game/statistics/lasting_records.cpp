/*
 * Reports bosses, quests and arena scores along two paths. Events in the game are sent as they
 * happen, and SendMissed later compares the progress in the save with the marks of what was
 * reported. Both paths use the same sending methods, which set the mark only after the event was
 * recorded. Marks for bosses and quests belong to each hero, while the arena score is in the
 * shared storage.
 */
#include "game/statistics/lasting_records.hpp"

#include "game/arena/arena.hpp"
#include "game/arena/arena_board.hpp"
#include "game/enemies/bosses/boss_rewards.hpp"
#include "game/platform/leaderboards_provider.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/economy/merchant_orders.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/statistics/game_stats_reporter.hpp"

namespace {
// The keys under which the save notes that a boss is dead.
struct BossKillState {
  std::string_view Boss, Key;
};
// The keys must match those in existing saves, or a kill is not found. The marble statues have no
// key, as DefeatedBosses reads their defeat from a quest.
constexpr BossKillState BossKillStates[] = {
    {"cyclops", "87cc7211-f4fa-4164-9d6d-95cf3e280e98-killed"},
    {"golem", "17296f55-710d-41dc-9497-4f94214b3f80-killed"},
    {"hydra_black", "b35e1d6e-601e-47e2-8fa8-44be70f4d93c-killed"},
    {"hydra_white", "c094930b-0260-43a4-b7ca-fd513d56d17e-killed"},
    {"laurel", "f9aab165-ba7b-4162-a16f-8105e30d5812-killed"},
    {"limos", "bb55b6e3-4736-492b-88b5-5afcf37f0600-killed"},
    {"medusa", "13520319-b6ba-43cc-9a1a-8080e9697017"},
    {"minotaur", "6c88ca04-4d16-4be9-8655-5763ee033ab5"},
    {"orniskra", "4a513fc4-6c2e-41ce-b19d-fc715102bd8e"},
};

// A key that the save doesn't hold counts as not set.
bool IsSet(const ObjectStates<>& states, std::string_view key) {
  const auto* state = states.TryGetItem(key);
  return state && state->State;
}

std::vector<std::string_view> DefeatedBosses(const CharacterStorage& hero) {
  std::vector<std::string_view> defeated;
  for (const auto& [boss, key] : BossKillStates)
    if (IsSet(hero.Progress.ObjectStates, key)) defeated.push_back(boss);
  if (hero.Progress.Quests.TheBoneTide.StoneSentinels.IsCompletedSuccessfully()) defeated.push_back("marble_statues");
  return defeated;
}

std::string QuestKind(const Quest& quest) {
  if (As<const MerchantOrderQuest>(&quest)) return "commission";
  if (As<const DungeonDoorQuest>(&quest)) return "door";
  return As<const DungeonDailyQuest>(&quest) ? "dungeon_daily" : "world";
}
}  // namespace

LastingRecords::LastingRecords(GameStatsReporter& reporter) : Entity(&reporter), _reporter(reporter) {
  BossRewards::Defeated.Add(this, &LastingRecords::OnBossDefeated);
  Arena::RunEnded.Add(this, &LastingRecords::OnArenaRunEnded);
  Facade::QuestsManager->QuestUpdated.Add(this, &LastingRecords::OnQuestUpdated);
  // Each save may resolve at its own time, so each one triggers another pass. The marks keep
  // earlier reports from being repeated.
  for (const auto& cloud : Facade::StorageFacade->CloudAutoSavers)
    cloud->SavesResolved.Add(this, [this](ICloudAutoSaver&) { SendMissed(); });
}

void LastingRecords::SendMissed() {
  if (!Facade::GameStatsProvider->CanRecord()) return;
  const StorageFacade& slots = *Facade::StorageFacade;
  for (size_t i = 0; i < slots.CharacterStorage.size(); ++i) {
    // The marks of an unresolved save may still be replaced by those from the cloud, so it waits
    // for its own SavesResolved.
    if (!slots.CharacterStorage[i].CloudAutoSaver->IsSavesResolved()) continue;
    // Index i must mean the same hero in the facade's slots and in the storage.
    CharacterStorage& hero = *Facade::Storage->CharacterStorage.at(i);
    SendMissedBosses(hero);
    SendMissedQuests(hero);
  }
  if (slots.SharedStorage.CloudAutoSaver->IsSavesResolved()) SendMissedArenaScore().Detach();
}

// Bosses

void LastingRecords::OnBossDefeated(BossRewards& boss) {
  if (SendBossDefeated(Facade::Storage->CurrentCharacterStorage(), boss.BossId())) _reporter.Upload();
}

// Send returns true even when the event is lost because nobody is signed in. CanRecord is
// therefore asked first, or the boss would be marked without being reported. A boss beaten again
// in the game is sent again, since only SendMissedBosses looks at the marks.
bool LastingRecords::SendBossDefeated(CharacterStorage& hero, std::string_view bossId) {
  if (!Facade::GameStatsProvider->CanRecord()) return false;
  const int level = hero.Progress.Player.Level.Level();
  if (!_reporter.Send({"boss_defeated", {{"boss_id", std::string(bossId)}, {"hero_level", level}}})) return false;
  hero.GameStatsCache.ReportedBosses[bossId].State = true;
  return true;
}

// Stops at the first failure. The remaining bosses stay unmarked and are tried at the next
// SendMissed. The event carries the hero's level at the time of sending, not of the kill.
void LastingRecords::SendMissedBosses(CharacterStorage& hero) {
  for (const std::string_view boss : DefeatedBosses(hero))
    if (!IsSet(hero.GameStatsCache.ReportedBosses, boss) && !SendBossDefeated(hero, boss)) return;
}

// Quests

void LastingRecords::OnQuestUpdated(Quest& quest) {
  if (!As<SubQuest>(&quest) && quest.IsCompletedSuccessfully())
    SendQuestCompleted(Facade::Storage->CurrentCharacterStorage(), quest);
}

// A quest that is not found under its key in the hero's quests is reported but gets no mark.
bool LastingRecords::SendQuestCompleted(CharacterStorage& hero, Quest& quest) {
  if (!Facade::GameStatsProvider->CanRecord()) return false;
  if (!_reporter.Send({"quest_completed", {{"quest_kind", QuestKind(quest)}}})) return false;
  const bool isOfStory = hero.Progress.Quests.Find(quest.Key()) == &quest;  // SendMissedQuests looks only at these
  if (isOfStory) hero.GameStatsCache.ReportedQuests[quest.Key()].State = true;
  return true;
}

// Like the bosses, it stops at the first failure and leaves the rest for the next pass.
void LastingRecords::SendMissedQuests(CharacterStorage& hero) {
  for (Quest& quest : hero.Progress.Quests.ShallowQuery<Quest>()) {
    const bool isMissed = quest.IsCompletedSuccessfully() && !IsSet(hero.GameStatsCache.ReportedQuests, quest.Key());
    if (isMissed && !SendQuestCompleted(hero, quest)) return;
  }
}

// The arena

void LastingRecords::OnArenaRunEnded(Arena& arena) {
  const GameStatsEvent run{"arena_run_ended", {{"score", arena.Score()}, {"waves", arena.WavesCleared()}}};
  if (SendArenaScore(run, arena.Score())) _reporter.Upload();
}

// The mark is the highest score reported: after 500, a run of 300 is sent but the mark stays 500.
bool LastingRecords::SendArenaScore(const GameStatsEvent& run, int score) {
  if (!Facade::GameStatsProvider->CanRecord() || !_reporter.Send(run)) return false;
  auto& reported = Facade::Storage->SharedStorage->Progress.ReportedArenaScore;
  reported = std::max(reported.Value(), score);
  return true;
}

Task<> LastingRecords::SendMissedArenaScore() {
  // Several saves can resolve while the score is loading, and a second load could send the same
  // score twice. The guard below frees the flag on an error too.
  if (std::exchange(_arenaScoreLoading, true)) co_return;
  const Finally done{[&] { _arenaScoreLoading = false; }};
  const int64_t loaded = co_await Facade::LeaderBoardsProvider->LoadPlayerScore(std::string(ArenaBoard::Id()));
  // The score is loaded with 64 bits and sent as an int: 3000000000 becomes 2147483647 instead of
  // wrapping, and a negative score becomes 0.
  const int best = int(std::clamp<int64_t>(loaded, 0, std::numeric_limits<int>::max()));
  // Checked after the load, because meanwhile this entity may have gone or a finished run may have
  // raised the mark.
  if (!Alive() || Facade::Storage->SharedStorage->Progress.ReportedArenaScore >= best) co_return;
  // The leaderboard gives only a score, so this event has no waves.
  if (SendArenaScore({"arena_run_ended", {{"score", best}}}, best)) _reporter.Upload();
}
