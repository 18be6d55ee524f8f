/*
 * Counts the hero's deaths and sends an event to the reporter when a stage is cleared, a star is
 * committed or an endless stage is entered. Deaths arrive through the global death event and add
 * to two counters: one goes back to zero when a dungeon run starts, the other when an endless run
 * starts. The later events read these counters, so the reset has to come before the first death of
 * a run. The end of a run sends nothing of its own but uploads what was recorded.
 */
#include "game/statistics/dungeon_statistics.hpp"

#include <cmath>

#include "game/combat/health/health.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/endless/dungeon_endless_settings.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/hooks/services/i_dungeon_objectives.hpp"
#include "game/dungeons/logic/run/objective_run.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/statistics/game_stats_reporter.hpp"

namespace {
// Puts an underscore before each capital except at the start, so "HewnCave" becomes "hewn_cave"
// and "ABTest" becomes "a_b_test". The casts to uint8_t are needed because isupper and tolower are
// undefined for negative char values.
std::string LowerSnakeCase(std::string_view name) {
  std::string snake;
  for (const char c : name) {
    if (std::isupper(uint8_t(c)) && !snake.empty()) snake += '_';
    snake += char(std::tolower(uint8_t(c)));
  }
  return snake;
}

// The current run may belong to another stage, or there may be none. Both count as 0 stars.
int StarsWonThisRun(Ref<DungeonLevelStageSettings> stage) {
  const auto run = DungeonServices::Objectives ? DungeonServices::Objectives->CurrentRun() : nullptr;
  return run && run->Stage() == DungeonPlans::KeyFor(stage) ? Count(run->WonThisRun()) : 0;
}
}  // namespace

// Drops the 8 characters of the prefix if the asset name has it, and otherwise converts the whole
// name.
std::string DungeonStatistics::DungeonId(Ref<DungeonSettings> dungeon) {
  constexpr std::string_view DungeonAssetPrefix = "Dungeon-";
  if (!dungeon) return "other";
  const std::string& name = dungeon->AssetName();
  return LowerSnakeCase(
      std::string_view(name).substr(name.starts_with(DungeonAssetPrefix) ? DungeonAssetPrefix.size() : 0));
}

DungeonStatistics::DungeonStatistics(GameStatsReporter& reporter) : Entity(&reporter), _reporter(reporter) {
  Health::S_Death.Add(this, &DungeonStatistics::OnAnyDeath);
  DungeonHooks::RunStarted.Add(this, &DungeonStatistics::OnDungeonRunStarted);
  DungeonHooks::StageCleared.Add(this, &DungeonStatistics::OnDungeonStageCleared);
  DungeonHooks::RunEnded.Add(this, [this](Ref<DungeonLevelStageSettings>, RunEndReason) { _reporter.Upload(); });
  DungeonEndless::RunStarted.Add(this, [this](EndlessRun&) { _endlessDeaths = 0; });
  DungeonEndless::StageEntered.Add(this, &DungeonStatistics::OnEndlessStageEntered);
}

// The event fires for other characters too, so the sender is compared with the player's own
// health. Each bool adds 0 or 1, and one death can raise both counters.
void DungeonStatistics::OnAnyDeath(const DamageTakenEventArgs& args) {
  if (!Facade::Player || args.Sender != Ref<HealthBase>(Facade::Player->Health())) return;
  _stageDeaths += DungeonHooks::IsRunActive();
  _endlessDeaths += DungeonEndless::IsRunning();
}

void DungeonStatistics::OnDungeonRunStarted(DungeonLevelStageSettings&) {
  _stageDeaths = 0;
  BindDungeonMeta();
}

// Runs at each run start, because the service may have changed since the last one. With the same
// service the old subscription stays, so a star is not reported twice.
void DungeonStatistics::BindDungeonMeta() {
  const auto meta = DungeonServices::Meta;
  if (std::exchange(_dungeonMeta, meta) == meta) return;
  _starCommitted = meta ? meta->StarCommitted.Subscribe(this, &DungeonStatistics::OnStarCommitted) : nullptr;
}

void DungeonStatistics::OnDungeonStageCleared(Ref<DungeonLevelStageSettings> stage) {
  if (!stage || !stage->Level) return;
  const bool endless = DungeonEndless::IsEndless(stage);
  const int stars = endless ? 0 : StarsWonThisRun(stage);
  _reporter.Send({"dungeon_stage_cleared",
                  {{"dungeon", DungeonId(stage->Level->Dungeon)},
                   {"floor", stage->Level->Level},
                   {"stage", stage->Stage},
                   {"endless", endless},
                   {"stars_won", stars},
                   {"flawless", stars == Count(StarMask::All) && _stageDeaths == 0},
                   {"seconds", int64_t(std::nearbyint(DungeonHooks::RunElapsedSeconds()))},
                   {"revives", _stageDeaths}}});
}

void DungeonStatistics::OnStarCommitted(Ref<DungeonSettings> dungeon, StageKey, const PickedObjective& objective) {
  _reporter.Send(
      {"dungeon_star_earned", {{"dungeon", DungeonId(dungeon)}, {"slot", LowerSnakeCase(EnumName(objective.Slot))}}});
}

// The deaths add up over the whole endless run: one on depth 3 and one on depth 5 give 1 at depth
// 4 and 2 at depth 6.
void DungeonStatistics::OnEndlessStageEntered(EndlessRun& run) {
  const auto& settings = DungeonEndless::Settings;
  _reporter.Send({"endless_stage_reached",
                  {{"dungeon", DungeonId(settings ? settings->Dungeon : nullptr)},
                   {"depth", run.Stage()},
                   {"revives", _endlessDeaths}}});
}
