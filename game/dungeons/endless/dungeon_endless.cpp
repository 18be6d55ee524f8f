/*
 * Runs the endless mode of a dungeon: it starts a run, makes a stage asset for each step, and ends
 * the run. `StartAsync` prepares a run and gives it to the launcher; `Begin` makes it the current
 * one, `Continue` moves it on and `End` closes it. All state is static, so one run exists at a
 * time. The map and chest caches belong to the current stage and are dropped whenever another is
 * entered.
 */
#include "game/dungeons/endless/dungeon_endless.hpp"

#include "engine/core/start_up.hpp"
#include "game/dungeons/endless/dungeon_endless_record_store.hpp"
#include "game/dungeons/endless/dungeon_endless_settings.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr size_t KeptStages = 2;  // the current one and the one before it, which may still be unloading

std::vector<Ptr<DungeonLevelStageSettings>> stages;  // made for this run, the oldest first

struct StageMemory : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  DungeonMapCache Map{this, "Map"};
  ChestsContents Chests{this, "Chests"};
};
Ptr<StageMemory> memory;  // of the current stage

// Made on first use, so after a stage change the first reader gets an empty cache.
StageMemory& Memory() {
  if (!memory) memory = Make<StageMemory>("EndlessStage");
  return *memory;
}

// The list must not be empty, since `front` is read at once; both callers check the size first.
void DropOldestStage() {
  if (stages.front()) Assets::Destroy(*stages.front());
  stages.erase(stages.begin());
}
}  // namespace

START_UP(ResetStatics, &DungeonEndless::StaticInitialize);

// Statics outlive a session, so the events are cleared too. Otherwise old listeners would hear of
// the next run.
void DungeonEndless::StaticInitialize() {
  stages.clear();
  memory = nullptr;
  Settings = nullptr;
  Run = LastRun = nullptr;
  RecordBeforeRun = 0;
  RunStarted.Clear();
  StageEntered.Clear();
  RunEnded.Clear();
}

bool DungeonEndless::IsEndless(Ref<DungeonLevelStageSettings> stage) { return stage && stage->IsEndless(); }

StageKey DungeonEndless::KeyOf(Ref<DungeonLevelStageSettings> stage) {
  // Endless stages below 1 count as stage 1; stages of other dungeons get their key from the
  // plans.
  return IsEndless(stage) ? EndlessRules::Stage(std::max(stage->Stage, 1)) : DungeonPlans::KeyFor(stage);
}

GuardedChestOdds DungeonEndless::ChestOdds(Ref<DungeonLevelStageSettings> stage, GuardedChestOdds ofSpot) {
  // The cast gives null for a level that isn't endless, and the spot then keeps its own odds.
  const auto settings = stage ? stage->Level.As<DungeonEndlessSettings>() : nullptr;
  return settings ? settings->ChestOdds(ofSpot) : ofSpot;
}

bool DungeonEndless::IsUnlocked(Ref<DungeonSettings> dungeon) {
  if (!dungeon || !DungeonServices::Meta) return false;
  const auto progress = DungeonServices::Meta->For(dungeon);
  return progress && EndlessRules::IsUnlocked(*progress);
}

EndlessRecord DungeonEndless::Record(Ref<DungeonSettings> dungeon) {
  return EndlessRecord(std::make_shared<DungeonEndlessRecordStore>(dungeon->Guid.ToString()));
}

int DungeonEndless::DeepestOf(Ref<DungeonSettings> dungeon) {
  return dungeon && Facade::Storage ? Record(dungeon).Deepest() : 0;
}

DungeonMapBlockCache& DungeonEndless::MapCache(const Guid& blockGuid) { return Memory().Map[blockGuid]; }
ChestsContents& DungeonEndless::ChestContents() { return Memory().Chests; }

uint64_t DungeonEndless::NewRunSeed() {
  RandomStream random = PersistedRng::Take(PersistedRng::DomainDungeonEndless);
  uint64_t seed = 0;
  // Builds the seed from the low bytes of eight draws, the first one lowest: draws ending in 0x12
  // and 0x34 give a seed that ends in 0x3412.
  for (int shift = 0; shift < 64; shift += 8) seed |= uint64_t(random.Next() & 0xFF) << shift;
  return seed;
}

Task<> DungeonEndless::StartAsync(Ref<DungeonSettings> dungeon, int startStage, std::optional<uint64_t> runSeed) {
  const Ptr<DungeonEndlessSettings> settings = dungeon ? dungeon->Endless : nullptr;
  if (!settings || !settings->Template())
    throw std::logic_error(
        fmt::format("No DungeonEndlessSettings for {}", dungeon ? std::string_view(dungeon->AssetName()) : "null"));

  const EndlessRecord record = Record(dungeon);
  // Read before the run begins, so that it can be compared with what the run reaches.
  RecordBeforeRun = record.Deepest();
  const auto run = std::make_shared<EndlessRun>(runSeed ? *runSeed : NewRunSeed(), record);
  // Steps the run forward before anything is loaded. It also stops when the run refuses to
  // continue, so the start may be less deep than asked.
  while (run->Stage() < startStage && run->Continue()) {}
  co_await Facade::DungeonMode->EnterEndless(settings, run);
}

Ptr<DungeonLevelStageSettings> DungeonEndless::Begin(Ptr<DungeonEndlessSettings> settings,
                                                     std::shared_ptr<EndlessRun> run) {
  while (!stages.empty()) DropOldestStage();
  Settings = std::move(settings);
  // `EnterStage` reads both `Settings` and `Run`, so they are set before it. Listeners hear of the
  // run before its first stage.
  Run = std::move(run);
  LastRun = nullptr;
  RunStarted.RaiseLogged(*Run);
  return EnterStage();
}

Ptr<DungeonLevelStageSettings> DungeonEndless::EnterStage() {
  // Must go before the new stage is used, or its map and chests would show what the last stage
  // left.
  memory = nullptr;
  const auto stage = Settings->Template()->CreateRuntimeStage(Run->Stage());
  // Added before the old ones are dropped: entering stage 3 with 1 and 2 in the list destroys 1
  // and keeps 2 and 3.
  stages.push_back(stage);
  while (stages.size() > KeptStages) DropOldestStage();
  StageEntered.RaiseLogged(*Run);
  return stage;
}

// Null means that there is no run or that it can't go deeper; no stage is made then.
Ptr<DungeonLevelStageSettings> DungeonEndless::Continue() { return Run && Run->Continue() ? EnterStage() : nullptr; }

void DungeonEndless::End(RunEndReason reason) {
  // A second call finds no run and does nothing, so `RunEnded` is raised once per run.
  if (!Run) return;
  Run->End(reason);
  // Moved before the event, so listeners already see no current run and can read the finished one.
  // Its stages stay in the list until the next `Begin`.
  LastRun = std::exchange(Run, nullptr);
  memory = nullptr;
  RunEnded.RaiseLogged(*LastRun);
}
