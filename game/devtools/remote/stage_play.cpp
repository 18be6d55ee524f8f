// Plays a stage of a dungeon from the entrance to the exit, and begins again when the hero dies.
#include <fmt/ranges.h>

#include "engine/scene/scene.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/real_now.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/devtools/remote/stage_way.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/run/dungeon_end_trial.hpp"
#include "game/dungeons/run/dungeon_run_layout.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/gates/gates.hpp"

namespace {
// PlayStage gives up at the fourth death, so the hero enters the stage again at most three times.
constexpr int MostTries = 4;
constexpr double SecondsToARoom = 400, SecondsInTheLastRoom = 120;
constexpr float RoomMetres = 14;

// The first block whose resolved role matches is taken. If there is none, the exception passes
// through PlayStage too, since the hero is alive and the failure doesn't count as a death.
DungeonBlock& RoomWith(BlockRole role) {
  const auto room = std::ranges::find(DungeonBlock::Instances(), role,
                                      [](auto& block) { return DungeonRunLayout::ResolveRole(*block); });
  if (room == DungeonBlock::Instances().end()) throw std::invalid_argument("the stage has no such room");
  return **room;
}

// Ends each ambush after the time that a player needs to turn its statues. Until then the hero fights.
Task<> EndAmbushesInTime(CancelToken run) {
  // An ambush is noticed up to half a second after it begins, so it ends about 12 to 12.5 seconds
  // after its start.
  constexpr double Beat = 0.5, SecondsToTurnStatues = 12;
  // The loop has no end of its own. It relies on the token that both waits take, which GoToRoom
  // cancels when it is left.
  for (;;) {
    co_await Wait::Seconds(Beat, run);
    if (!StageWay::IsShutIn()) continue;
    co_await Wait::Seconds(SecondsToTurnStatues, run);
    StageWay::EndAmbushes();
  }
}

// Walks to the room's doorstep while a second, detached task ends the ambushes on the way. Both
// Finally objects also act when the travel throws: the task is cancelled first, then the mark is
// destroyed.
Task<> GoToRoom(BlockRole role) {
  constexpr float AtItsDoorstep = 0.6f;
  // TravelAsync follows a transform, so the fixed point needs an object to stand for it.
  const Ref<SceneObject> mark = &Scenes::Lasting().Create("doorstep");
  const Finally remove{[&] { mark->Destroy(); }};
  mark->Tf().SetPosition(StageWay::DoorstepOf(RoomWith(role)));
  const CancelSource run = CancelSource::New();
  const Finally arrived{[&] { run.Cancel(); }};
  EndAmbushesInTime(run.Token()).Detach();
  co_await RemoteCommands::Instance->Hero.TravelAsync(&mark->Tf(), AtItsDoorstep, SecondsToARoom);
}

// Reaches only blocks whose scene is loaded, so the hero has to be near the end room first.
// OpenTheWayOut calls this after he has tried the gates.
void PassTrials() {
  for (const auto& block : DungeonBlock::Instances())
    if (const auto scene = block->LoadedScene())
      for (const auto& root : scene->Roots()) DungeonEndTrial::StartSolved(*root);
}

// Tries several times, since a blow may interrupt the hero. Each time he first fights the enemies that have come.
Task<> OpenGates(Ref<Gates> gates) {
  constexpr float BeforeThem = 3;
  constexpr int MostPushes = 6;
  constexpr double SecondsToOpen = 3;
  RemoteHero& hero = RemoteCommands::Instance->Hero;
  // Running out of pushes isn't an error here: the caller has to ask the gates whether they are
  // open. For gates that are open already, nothing happens.
  for (int pushes = 0; pushes < MostPushes && !gates->IsOpened(); ++pushes) {
    co_await hero.TravelAsync(&gates->Tf(), BeforeThem, SecondsInTheLastRoom);
    co_await hero.DefeatAsync(RoomMetres, SecondsInTheLastRoom);
    if (gates->CanInteract()) co_await hero.UseAsync(gates, "");
    co_await Wait::Seconds(SecondsToOpen, {}, Clock::Real);
  }
}

// Opens the gates to the exit. If a puzzle keeps them shut, solves it for the hero, since the puzzles change every
// week.
Task<> OpenTheWayOut() {
  const auto all = Finding::All<Gates>("Sealed gates");
  for (const auto& gates : all) co_await OpenGates(gates);
  // This is also true if there are no gates at all, and then no trial is touched.
  if (std::ranges::all_of(all, [](auto& gates) { return gates->IsOpened(); })) co_return;
  PassTrials();
  for (const auto& gates : all) co_await OpenGates(gates);
}

// Must be asked before the hero respawns, since it goes by where he stands now.
std::string RoomOfHero() {
  const Vec3 place = Facade::Player->Tf().Position();
  DungeonRunLayout rooms;
  rooms.Capture(Facade::DungeonMode->SelectedDungeonLevelStage());
  const auto room = rooms.FindBlockAt(place);
  return room ? room->Object().Name : "a doorway";
}

// One pass of the loop is one try. The time in the result covers all tries, since the clock is
// read only once before the loop.
Task<std::string> PlayStage() {
  RemoteHero& hero = RemoteCommands::Instance->Hero;
  // Kept from the start, so that each new try enters the same stage.
  const Ref<DungeonLevelStageSettings> stage = Facade::DungeonMode->SelectedDungeonLevelStage();
  const double beganAt = RealNow();
  std::vector<std::string> deaths;
  for (;;) {
    try {
      co_await GoToRoom(BlockRole::End);
      co_await hero.DefeatAsync(RoomMetres, SecondsInTheLastRoom);
      co_await OpenTheWayOut();
      co_await GoToRoom(BlockRole::Exit);
      co_return fmt::format("reached the exit after {:.0f} s, died {}x {}", RealNow() - beganAt, deaths.size(), deaths);
    } catch (const std::exception&) {
      // A death shows itself as an exception from whichever step was awaited. If the hero is
      // alive, something else failed, and the caller gets the exception.
      if (!RemoteHero::IsDead()) throw;
      deaths.push_back(RoomOfHero());
    }
    // The recovery stands after the handler because C++ allows no co_await inside a catch block.
    // An exception from here on is outside the try and ends the command.
    co_await RemoteCommands::Instance->SettleNowAsync();
    if (deaths.size() == MostTries) co_return fmt::format("gave up after he had died in {}", deaths);
    co_await hero.FetchGoldAsync(SecondsToARoom);
    co_await Facade::DungeonMode->Enter(stage);
    co_await RemoteCommands::Instance->SettleNowAsync();
  }
}

DEBUG_COMMAND(&PassTrials,
              {.Name = "dungeon.pass-trials", .Description = "Solve the end trial, if its room is loaded"});
DEBUG_COMMAND(&PlayStage, {.Prefix = "dungeon",
                           .Name = "play",
                           .Description = "Fight through this stage to its exit, and enter it again after each death. "
                                          "What only wits would open is solved for him"});
}  // namespace
