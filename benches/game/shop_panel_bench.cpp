// The shop panel opens for the first time in a visit, and then three more of its pages.
#include <benchmark/benchmark.h>

#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/camera/screen.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/shop/panel/window_donate.hpp"

class Window_Equipment;

namespace {
void ShopPanelOpens(benchmark::State& state) {
  Screen::SetSize({1280, 720});
  PlayedGame game;

  // Another window is opened and left before the quiet frames, so that what the first window of a
  // game costs does not fall on the shop panel.
  const auto other = WindowManager::OpenWindowAsync(WindowOf<Window_Equipment>);  // not measured: it paints ornaments
  WholeGame::Play(60);
  WindowManager::HandleBack();
  WholeGame::Play(60);

  FrameTimes quiet, opening, pages;
  for (int frames = 0; frames < 60; ++frames) quiet.Step();
  for (auto _ : state) {
    // The result is read below without a wait, so the panel has to be ready within the 60 frames
    // that follow.
    const auto panel = Window_Donate::OpenAt(DonatePageId::Recommended);
    for (int frames = 0; frames < 60; ++frames) opening.Step();
    // Three pages of 60 frames share one set of times, so the figure is the worst of 180 frames.
    for (auto page : {DonatePageId::Chests, DonatePageId::Resources, DonatePageId::Alchemy}) {
      panel.Result()->OpenPage(page);
      for (int frames = 0; frames < 60; ++frames) pages.Step();
    }
  }
  state.counters["before_worst_ms"] = quiet.Share(1);
  state.counters["opening_worst_ms"] = opening.Share(1);
  state.counters["pages_worst_ms"] = pages.Share(1);
}
// One iteration, because a second one would no longer show a first opening.
BENCHMARK(ShopPanelOpens)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
