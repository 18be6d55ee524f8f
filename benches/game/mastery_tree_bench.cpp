// A frame with a mastery tree open: at rest, and after a point was placed or taken back.
#include <benchmark/benchmark.h>

#include "benches/game/played_game.hpp"
#include "engine/assets/assets.hpp"
#include "engine/camera/screen.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/player/player.hpp"
#include "game/ui/windows/masteries/window_mastery.hpp"

namespace {
void MasteryTreeWindow(benchmark::State& state) {
  Screen::SetSize({1280, 720});
  PlayedGame game;
  const auto spirit = Assets::Load<MasteryData>("Mastery-Spirit").Result();
  Window_Mastery::OpenTree(spirit, MasteryWindowMode::Upgrade).Detach();
  WholeGame::Play(60);

  auto& placed =
      Assets::Load<MasterySkillData>("Mastery-Spirit-Base").Result()->StoreMasterySkill().TemporaryMasteryPoints;
  for (auto _ : state) {
    if (state.range()) placed = 1 - placed;
    FrameLoop::Step();
  }
}
BENCHMARK(MasteryTreeWindow)->ArgName("pointMoves")->Arg(0)->Arg(1)->Iterations(200)->Unit(benchmark::kMillisecond);
}  // namespace
