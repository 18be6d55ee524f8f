// Walking through a stage: rooms load ahead of the hero, which must cost no frame; and neighbours give way to his view.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/whole_game.hpp"
#include "engine/scene/scene.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/hiding/dungeon_neighbour_hider.hpp"
#include "game/dungeons/launcher/dungeon_generator.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
struct StageOfTheCrypt : WholeGame {
  StageOfTheCrypt() : WholeGame("content", ProjectContext::Start::AtOnce) {
    Assets::LoadScene("Start", SceneMode::Alone);
    StepUntil([] { return bool(Facade::Player); });
    RemoteCommands::Create();
    for (auto line : {"settle", "dungeon.enter Crypt 3 1", "settle", "hero.god on", "keep-killing 40"}) Run(line);
  }
  static void Run(const std::string& line) {
    const auto task = Begin(line);
    StepUntil([&] { return !task || task.Done(); });
  }
  static Task<std::string> Begin(const std::string& line) {
    return DebugConsole::Create().Processor.ExecuteCommand(line, true).ReturnValues.at(0).ReturnValue.Later;
  }
};
// Of the main thread alone, so that other programs on the machine don't count.
double ThreadSeconds() {
  timespec used;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
  return double(used.tv_sec) + double(used.tv_nsec) * 1e-9;
}
}  // namespace

static void WalkingThroughAStage(benchmark::State& state) {
  StageOfTheCrypt game;
  const auto layout = Scenes::FindAll<DungeonGenerator>().front()->Plan()->Layout();
  const auto instances = Scenes::FindAll<DungeonGenerator>().front()->Instances();
  FrameTimes frames;
  size_t rooms = 0;
  double busiest = 0;
  for (auto _ : state)
    for (int index : layout->MainPath()) {
      if (index == layout->ExitIndex) break;  // behind the gates of the trial
      const auto walk = StageOfTheCrypt::Begin("go-to " + instances[size_t(index)]->Object().Name + " 60");
      while (walk && !walk.Done()) {
        const double before = ThreadSeconds();
        frames.Step();
        busiest = std::max(busiest, ThreadSeconds() - before);
      }
      ++rooms;
    }
  frames.Report(state);
  state.counters["worst_cpu_ms"] = busiest * 1000;
  state.counters["rooms"] = double(rooms);
}
BENCHMARK(WalkingThroughAStage)->Iterations(1)->Unit(benchmark::kSecond);

static void AllNeighboursLookAgain(benchmark::State& state) {
  StageOfTheCrypt game;
  for (auto block : DungeonBlock::Instances()) block->WakeUpScene();  // many more than are ever awake at once
  WholeGame::StepUntil([] { return !DungeonBlock::IsLoading(); });
  const auto hiders = Scenes::FindAll<DungeonNeighbourHider>();
  const Transform& doorway = Scenes::FindAll<DungeonGenerator>().front()->StartBlock()->Connectors().front()->Tf();
  const Vec3 start = doorway.Position() + doorway.Forward() + doorway.Right() * 1.5f;  // where walls are in the way
  Transform& hero = Facade::Player->Tf();
  Facade::Player->Mover().Warp(start);
  WholeGame::StepUntil([end = Time::Now() + 1] { return Time::Now() > end; });
  int step = 0;
  for (auto _ : state) {
    hero.SetPosition(start + Vec3{0.5f * float(++step % 2), 0, 0});
    for (auto hider : hiders) hider->Evaluate();
  }
  state.counters["hiders"] = double(hiders.size());
  int hidden = 0;
  for (auto hider : hiders) hidden += hider->HiddenCount();
  state.counters["hidden"] = hidden;
}
BENCHMARK(AllNeighboursLookAgain)->Unit(benchmark::kMicrosecond);
