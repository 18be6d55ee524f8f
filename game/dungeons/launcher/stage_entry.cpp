/*
 * Brings the hero into a stage in a fixed order: memory is freed, the generator's scene is loaded,
 * the stage is built, and then the hero is spawned and woken. His place is looked up only after
 * the building, among the entrance doors that are then in the scene. The steps share the stage and
 * the token, and check the token between their waits.
 */
#include "game/dungeons/launcher/stage_entry.hpp"

#include "engine/navigation/nav.hpp"
#include "engine/scene/scene.hpp"
#include "game/app/shaders/shader_warmup.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/core/pause_stack.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/player_dungeon_block_wake_upper.hpp"
#include "game/dungeons/hooks/override_player_spawn_point.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_modifiers.hpp"
#include "game/dungeons/launcher/dungeon_entrance_door.hpp"
#include "game/dungeons/launcher/dungeon_generator.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/run/dungeon_end_trial.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

// The exception passes through the nested tasks up to Run, so no later step starts.
void StageEntry::StopIfCancelled() const {
  if (_token.Cancelled()) throw Cancelled{};
}

Task<> StageEntry::Run(AssetRef<Template> player) {
  co_await MakeRoom();
  co_await BuildStage(co_await LoadGenerator());
  co_await CreateHero(player);
  co_await WakeHero();
}

Task<> StageEntry::MakeRoom() {
  co_await WorldStreamer::WaitForCompletionAndClearAsync();
  co_await Assets::UnloadUnused();
  StopIfCancelled();
  co_await ShaderWarmup::WarmUpDungeonAsync(_token);
  StopIfCancelled();
}

Task<Ref<DungeonGenerator>> StageEntry::LoadGenerator() {
  const Ptr<Scene> scene = co_await Assets::LoadScene("DungeonGeneration", SceneMode::Added).Wait();
  StopIfCancelled();
  for (const auto& root : scene->Roots())
    if (const auto generator = root->Find<DungeonGenerator>()) co_return generator;
  throw std::logic_error("the scene DungeonGeneration has no generator");
}

Task<> StageEntry::BuildStage(Ref<DungeonGenerator> generator) {
  PauseStack::ForceRestoreAndUnpause();
  if (!_stage->IsEndless())  // BeginStageAsync waits for the plan too, but can't be cancelled
    co_await DungeonPlans::Instance->GetDayPlanAsync(_stage->Level->Dungeon, DungeonPlans::CurrentDate(), _token);
  if (DungeonServices::Modifiers) co_await DungeonServices::Modifiers->BeginStageAsync(_stage);
  StopIfCancelled();
  DungeonEndTrial::Begin(_stage);
  co_await generator->GenerateAsync(_stage);
  StopIfCancelled();
  // The start block is woken before the wait, so that the wait includes its loading and the hero
  // isn't spawned into an unfinished room.
  generator->StartBlock()->WakeUpScene();
  co_await DungeonBlock::WaitForLoading();
  StopIfCancelled();
}

Task<> StageEntry::CreateHero(AssetRef<Template> player) {
  const Pose place = AtEntranceDoor(Facade::DungeonPlayerSpawnPoint->Tf());
  const Ref<SceneObject> hero = co_await Assets::Spawn(player.Key(), Place::At(place.Position));
  // The throw below would leave a hero behind who was spawned while the entry was being cancelled,
  // so he is destroyed first.
  if (_token.Cancelled()) hero->Destroy();
  StopIfCancelled();
  hero->Tf().SetRotation(place.Rotation);
  // Comes after the check, so a cancelled entry isn't counted as a spawn.
  Facade::Storage->CurrentCharacterStorage().Progress.Player.TotalSpawnCount += 1;
}

Task<> StageEntry::WakeHero() {
  constexpr double Settling = 0.5;
  co_await Wait::NextFrame(_token);
  Facade::Player->Input().SetEnabled(false);  // until the end of RespawnIdle
  Facade::Player->Object().Add<PlayerDungeonBlockWakeUpper>();
  // Measured in real time, because the game may still be paused here; the pause is lifted only
  // after this wait.
  co_await Wait::Seconds(Settling, _token, Clock::Real);
  PauseStack::ForceRestoreAndUnpause();
  Facade::Player->RespawnIdle();
}

// Takes the entrance door that is nearest to the spawn point, inactive doors included, and looks
// for walkable ground near its arrival point. Without a door, the hero arrives at the spawn point.
// With a door but no ground within Reach, he stands at the spawn point too, but is turned as the
// door asks.
Pose StageEntry::AtEntranceDoor(const Transform& spawnPoint) {
  constexpr bool AlsoInactive = true;
  constexpr float Reach = 1.5f;
  const Vec3 spawn = spawnPoint.Position();
  Ref<DungeonEntranceDoor> nearest;
  for (const auto& root : spawnPoint.Object().InScene()->Roots())
    for (const auto& door : root->FindAllBelow<DungeonEntranceDoor>(AlsoInactive))
      if (!nearest || Distance(door->Tf().Position(), spawn) < Distance(nearest->Tf().Position(), spawn))
        nearest = door;
  if (!nearest) return spawn;
  const Pose arrival = nearest->Arrival();
  return {Nav::Nearest(arrival.Position, Reach).value_or(spawn), arrival.Rotation};
}
