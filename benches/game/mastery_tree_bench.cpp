// A frame with a mastery tree open: at rest, when its names aren't laid out again, and after a point was placed or
// taken back.
#include <benchmark/benchmark.h>

#include "benches/game/whole_game.hpp"
#include "engine/assets/assets.hpp"
#include "engine/camera/screen.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/masteries/window_mastery.hpp"

namespace {
void MasteryTreeWindow(benchmark::State& state) {
  auto play = [](int frames) {
    for (; frames > 0; --frames) FrameLoop::Step();
  };
  Screen::SetSize({1280, 720});
  WholeGame game("content", ProjectContext::Start::AtOnce);
  Assets::LoadScene("Start", SceneMode::Alone);
  WholeGame::StepUntil([] { return bool(Facade::Player); });
  play(600);  // the loading screen goes
  const auto spirit = Assets::Load<MasteryData>("Mastery-Spirit").Result();
  Window_Mastery::OpenTree(spirit, MasteryWindowMode::Upgrade).Detach();
  play(60);

  auto& placed =
      Assets::Load<MasterySkillData>("Mastery-Spirit-Base").Result()->StoreMasterySkill().TemporaryMasteryPoints;
  for (auto _ : state) {
    if (state.range()) placed = 1 - placed;
    FrameLoop::Step();
  }
}
BENCHMARK(MasteryTreeWindow)->ArgName("pointMoves")->Arg(0)->Arg(1)->Iterations(200)->Unit(benchmark::kMillisecond);
}  // namespace
