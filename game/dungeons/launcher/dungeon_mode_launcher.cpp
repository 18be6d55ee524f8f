/*
 * Leads the hero into a dungeon, from stage to stage and out again. The selected stage is the
 * state that ties this together: the entrances set it and respawn the player, SpawnPlayer builds
 * it and raises the start of the run, and EnterNextStageOrExit replaces it or leaves. The ways out
 * go through EndRun, which clears the selection and reports the reason before the story mode takes
 * over.
 */
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"

#include "game/app/gameplay/gameplay.hpp"
#include "game/app/gameplay/story_mode_launcher.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/endless/dungeon_endless_settings.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/launcher/dungeon_return.hpp"
#include "game/dungeons/launcher/stage_entry.hpp"
#include "game/dungeons/meta/dungeon_meta_service.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/run/summary/dungeon_summary_flow.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/world/air/fog_volume_system.hpp"

// Into a dungeon

Task<> DungeonModeLauncher::Enter(Ref<DungeonLevelStageSettings> stage) {
  // Must come before the selection, because it may end a running run, and EndRun clears the
  // selected stage.
  PrepareEntrance(*stage->Level->Dungeon);
  _selectedDungeonLevelStage = stage;
  return Reload("dungeon-enter");
}

Task<> DungeonModeLauncher::EnterEndless(Ptr<DungeonEndlessSettings> settings, std::shared_ptr<EndlessRun> run) {
  PrepareEntrance(*settings->Dungeon);
  // Begun only after the preparation, whose EndRun would otherwise end the new endless run as
  // well.
  _selectedDungeonLevelStage = DungeonEndless::Begin(settings, run);
  return Reload("dungeon-endless-enter");
}

void DungeonModeLauncher::PrepareEntrance(DungeonSettings& dungeon) {
  Window_Map::ClearCache();
  auto& known = Facade::Storage->CurrentCharacterStorage().Progress.Dungeons[dungeon.Guid.ToString()];
  known.DailyCache.UpdateDate(DungeonPlans::CurrentDate().ToDateTime());
  // From inside a dungeon the old run is ended and the earlier return point stays. Capturing here
  // would replace it with a place in the dungeon.
  if (Facade::InDungeon())
    EndRun(RunEndReason::Abandoned);
  else
    DungeonReturn::Capture(&dungeon);
}

Task<> DungeonModeLauncher::Reload(std::string reason) {
  Facade::GameMode = this;
  return Gameplay::RespawnPlayerAsync(std::move(reason));
}

Task<Ptr<WorldStreamer::SceneHandler>> DungeonModeLauncher::SpawnPlayer(AssetRef<Template> player, CancelToken token) {
  // Held locally, since the member can change while the entry is awaited.
  const Ref<DungeonLevelStageSettings> stage = _selectedDungeonLevelStage;
  const auto entry = Make<StageEntry>(stage, token);
  try {
    // An entry that gives false ends the spawn quietly, without raising the start of a run.
    if (!co_await entry->Run(player).Quiet()) co_return nullptr;
  } catch (const std::exception& error) {  // for example if the first room isn't on this device
    Log::Exception(error);
    // Started but not awaited, so this spawn ends at once with Cancelled while the way back goes
    // on by itself.
    Exit(RunEndReason::Abandoned).Detach();  // nobody may be left in a stage that isn't there
    throw Cancelled{};
  }
  KeepGoldOfTheDead(*Facade::Player);
  FogVolumeSystem::SetDefault(stage->Fog());
  DungeonHooks::RaiseRunStarted(stage);
  co_return nullptr;
}

// From stage to stage

// Returns null for endless stages, after the last stage of a floor, and if the week has ended: the next stage is locked
// again in a new week.
static Ref<DungeonLevelStageSettings> StageAfter(DungeonLevelStageSettings& stage) {
  const auto meta = DungeonServices::Meta.As<DungeonMetaService>();
  if (stage.IsEndless() || (meta && meta->HasWeekOfRunEnded(stage.Level->Dungeon))) return nullptr;
  return stage.Level->GetNextStage(&stage);
}

Task<> DungeonModeLauncher::EnterNextStageOrExit() {
  const Ref<DungeonLevelStageSettings> stage = _selectedDungeonLevelStage;
  DungeonHooks::RaiseStageCleared(stage);
  // Each stage counts as a run of its own: it ends here, and SpawnPlayer raises the start of the
  // next one.
  DungeonHooks::RaiseRunEnded(stage, RunEndReason::Completed);

  Ref<DungeonLevelStageSettings> next = StageAfter(*stage);
  const bool goesOn = co_await DungeonSummaryFlow::ShowStageAsync(stage->IsEndless() || next);
  // The summary may stay open for long. If the hero has left or entered another stage meanwhile,
  // going on would act on the wrong stage.
  if (!Facade::InDungeon() || _selectedDungeonLevelStage != stage) co_return;
  // An endless run has no next stage until now. It is made only once the player has chosen to go
  // on.
  if (goesOn && stage->IsEndless()) next = DungeonEndless::Continue();
  _selectedDungeonLevelStage = goesOn ? next : nullptr;
  // The selection is null if the player stops or no stage follows, and then the way leads out.
  co_await (_selectedDungeonLevelStage ? Gameplay::RespawnPlayerAsync("dungeon-next-stage")
                                       : Exit(RunEndReason::Completed));
}

// Out of the dungeon

Task<> DungeonModeLauncher::Exit(RunEndReason reason) {
  if (!Facade::InDungeon()) co_return;
  // Ends the run while the dungeon is still the game mode, before the story mode is entered.
  EndRun(reason);
  DungeonReturn::SetPendingResult(reason);
  // Clears the fog after the wait below, even if that wait throws.
  const Finally clearAir{&FogVolumeSystem::ClearDefault};  // once nobody sees the stage any more
  co_await Facade::StoryMode->Enter();
}

// Ends the run at once, without waiting. Unlike Exit, it sets no pending result and only switches
// the game mode, without entering the story mode.
void DungeonModeLauncher::Abandon() {
  if (!Facade::InDungeon()) return;
  EndRun(RunEndReason::Abandoned);
  FogVolumeSystem::ClearDefault();
  Facade::GameMode = Facade::StoryMode;
}

void DungeonModeLauncher::EndRun(RunEndReason reason) {
  // Cleared before the hooks run, so listeners no longer find a selected stage.
  const auto stage = std::exchange(_selectedDungeonLevelStage, nullptr);
  _heroDeath = nullptr;
  // The selection is already null when EnterNextStageOrExit leaves after a stage, so the hooks'
  // current stage stands in.
  DungeonHooks::RaiseRunEnded(stage ? stage : DungeonHooks::CurrentStage, reason);
  DungeonEndless::End(reason);
}

// The gold that a dead hero loses lies at the dungeon's door, since the stage is gone once he is back in the world.
void DungeonModeLauncher::KeepGoldOfTheDead(Player& hero) {
  // Drops the subscription made for the previous stage's hero. Without a known door none replaces
  // it.
  _heroDeath = nullptr;
  const auto door = DungeonReturn::TryGet();
  if (!door) return;
  _heroDeath =
      hero.Health()->Death.Subscribe(this, [place = Vec3(door->X, door->Y, door->Z)](const DamageTakenEventArgs&) {
        if (Facade::InDungeon()) Facade::CurrentRestoreGoldPositionOverride = place;
      });
}
