// The frames of the fight at the satyrs' camp, in the real world and with the HUD.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/whole_game.hpp"
#include "engine/app/window.hpp"
#include "engine/assets/assets.hpp"
#include "engine/render/gl/gl_port.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/services/facade.hpp"

namespace {
void SatyrCamp(benchmark::State& state) {
  constexpr size_t Frames = 400;
  WholeGame game("content", ProjectContext::Start::AtOnce);
  Assets::LoadScene("Start", SceneMode::Alone);
  WholeGame::StepUntil([] { return bool(Facade::Player); });
  RemoteCommands::Create();
  auto run = [](std::string_view line) {
    return DebugConsole::Create().Processor.ExecuteCommand(line, true).ReturnValues.at(0).ReturnValue.Later;
  };
  for (auto line : {"settle", "give Item-Xiphos", "hero.god on", "teleport Camp", "settle", "go-to Brazier"})
    WholeGame::StepUntil([task = run(line)] { return !task || task.Done(); });

  std::optional<Window> window;
  if (state.range(0)) Render::SetPort(MakeGlPort(window.emplace(WindowSettings{.OffScreen = true}), "content/shaders"));
  Render::SetQuality({});
  FrameLoop::Step();  // sends everything to the card

  FrameTimes times;
  for (auto _ : state) {
    for (Task<std::string> fight; times.Count() < Frames;) {
      if (!fight || fight.Done()) fight = run("fight Satyr");
      times.Step();
    }
  }
  Render::SetPort(nullptr);
  times.Report(state);
}
BENCHMARK(SatyrCamp)->ArgName("drawn")->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
