// Frames with the log open, each of which adds a record: a long log must cost no more than a short one.
#include <benchmark/benchmark.h>

#include "benches/game/whole_game.hpp"
#include "engine/camera/screen.hpp"
#include "game/devtools/console/debug_console.hpp"

namespace {
void ConsoleLog(benchmark::State& state) {
  Screen::SetSize({1920, 1080});
  WholeGame game("content", ProjectContext::Start::AtOnce);
  const auto room = Scenes::Create("Room", true);
  DebugConsole& console = DebugConsole::Create();
  for (int64_t i = 0; i < state.range(); ++i) console.Logs.Add({.Message = fmt::format("record {}", i)});
  console.Open();
  for (int frames = 0; frames < 60; ++frames) FrameLoop::Step();
  for (auto _ : state) {
    console.Logs.Add({.Message = "one more"});
    FrameLoop::Step();
  }
}
BENCHMARK(ConsoleLog)->ArgName("records")->Arg(100)->Arg(100000)->Iterations(500)->Unit(benchmark::kMillisecond);
}  // namespace
