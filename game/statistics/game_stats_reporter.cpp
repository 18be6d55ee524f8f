/*
 * Passes events to the statistics provider and groups their uploads. The first event after an
 * upload starts a wait, and the upload follows when it ends, or sooner on lost focus, on quitting
 * or when a caller asks for it. The class also reports crafted items, opened chests and the
 * highest hero level, while its member trackers send their own events through it.
 */
#include "game/statistics/game_stats_reporter.hpp"

#include "engine/core/application.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/services_initializer_interface.hpp"
#include "game/ui/windows/items/crafting/window_crafting.hpp"

// Counted from the first event, and later ones don't extend it: events at 0, 20 and 59 seconds go
// up together at 60.
static constexpr double UploadDelay = 60;  // seconds

GameStatsReporter::GameStatsReporter()
    : _gameStats(Facade::GameStatsProvider), _storage(Facade::Storage), _records(*this) {
  Window_Crafting::ItemCrafted.Add(this, &GameStatsReporter::OnItemCrafted);
  LootChest::AnyOpened.Add(this, &GameStatsReporter::OnChestOpened);
  FollowLevels();
  // This also fires on signing out, hence the check. Events sent while nobody was signed in are
  // lost, so progress and missed records are sent now.
  Facade::CloudAuth->IsSignedInChanged.Add(this, [this](ICloudAuth& auth) {
    if (!auth.IsSignedIn()) return;
    SendProgress();
    _records.SendMissed();
  });
  Application::FocusChanged.Add(this, [this](bool hasFocus) {
    if (!hasFocus) Upload();
  });
  Application::Quitting.Add(this, &GameStatsReporter::Upload);
  SendProgressWhenInitialized().Detach();
}

int GameStatsReporter::HeroLevel() const { return _storage->CurrentCharacterStorage().Progress.Player.Level.Level(); }

// Only the call that finds the flag false starts a wait. A failed recording starts one too.
bool GameStatsReporter::Send(const GameStatsEvent& gameEvent) {
  const bool recorded = Guarded([&] { _gameStats->Record(gameEvent); });
  if (!std::exchange(_uploadScheduled, true)) UploadLater().Detach();
  return recorded;
}

// The wait is linked to this entity and also ends when Upload cancels it. A cancelled wait gives
// false, so it doesn't upload a second time.
Task<> GameStatsReporter::UploadLater() {
  const CancelSource own = _uploadWait = CancelSource::Linked(this);
  if (co_await Wait::Seconds(UploadDelay, own, Clock::Unscaled).Quiet()) Upload();
}

// Clearing the flag lets the next event start a full wait of its own. Without the cancel, the old
// wait would cut that one short.
void GameStatsReporter::Upload() {
  _uploadScheduled = false;
  _uploadWait.Cancel();
  Guarded([&] { _gameStats->RequestUpload(); });
}

void GameStatsReporter::OnItemCrafted(CraftingSchemaData& schema) {
  Send({"item_crafted", {{"rarity", schema.ResultRarity()}}});
}

void GameStatsReporter::OnChestOpened(LootChest&) {
  Send({"chest_opened", {{"location", DungeonHooks::IsDungeonMode() ? "dungeon" : "world"}}});
}

// The level of the player's best hero

void GameStatsReporter::FollowLevels() {
  // Runs once, so it covers the heroes present at construction. The lambda keeps a reference to
  // the level, which must outlive the subscription. Experience gained within a level sends
  // nothing.
  for (const auto& hero : _storage->CharacterStorage) {
    const ExperienceLevel& level = hero->Progress.Player.Level;
    level.Experience.ValueChanged.Add(this, [this, &level](const ObservablePropertyChangedEventArgs<int>& change) {
      if (level.CalculateLevel(change.NewValue) > level.CalculateLevel(change.OldValue)) SendProgress();
    });
  }
}

// Levels 12, 30 and 7 send 30, whoever is being played. Without heroes it sends 0.
void GameStatsReporter::SendProgress() {
  int highest = 0;
  for (const auto& hero : _storage->CharacterStorage) highest = std::max(highest, hero->Progress.Player.Level.Level());
  Send({"progressUpdate", {{"currentProgress", highest}}});
}

Task<> GameStatsReporter::SendProgressWhenInitialized() {
  co_await Facade::ServicesInitializer->WhenInitialized();
  SendProgress();
  _records.SendMissed();
}
