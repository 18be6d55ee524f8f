// How long the frames take in which a merchant's board is made and shown: twelve things are rolled, and get a card
// each.
#include "benches/game/frame_times.hpp"
#include "benches/game/played_game.hpp"
#include "engine/assets/assets.hpp"
#include "engine/camera/screen.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/orders/window_shop_orders.hpp"

namespace {
// Limit: 4 ms in the worst frame.
void MerchantsBoardOfTwelve(benchmark::State& state) {
  PlayedGame game;
  const auto board = Assets::Load<MerchantDataOrders>("MerchantOrders-Tychon").WaitNow();
  std::vector<double> gatherings;
  FrameTimes frames;
  for (auto _ : state) {
    board->ForceRefresh();
    // GatherOrders does its first stretch of work inside the call itself, before a frame is
    // stepped. That stretch would be missing from the frame times, so the clock is read on both
    // sides of the call.
    const auto start = std::chrono::steady_clock::now();
    const auto orders = board->GatherOrders();
    const std::chrono::duration<double, std::milli> first = std::chrono::steady_clock::now() - start;
    gatherings.push_back(first.count());
    while (!orders.Done()) frames.Step();
  }
  state.counters["worst_first_ms"] = std::ranges::max(gatherings);
  // The average number of frames that a gathering needs: 600 frames over 200 iterations would give
  // 3.
  state.counters["frames"] = double(frames.Count()) / double(state.iterations());
  // If the gatherings finish within their calls, no frame was stepped and there is nothing to
  // report.
  if (frames.Count() > 0) frames.Report(state);
}
BENCHMARK(MerchantsBoardOfTwelve)->Unit(benchmark::kMillisecond)->Iterations(200);

void MerchantsBoardOpens(benchmark::State& state) {
  Screen::SetSize({1280, 720});
  PlayedGame game;
  const auto board = Assets::Load<MerchantDataOrders>("MerchantOrders-Tychon").WaitNow();

  FrameTimes quiet, opening;
  // A second of frames without the window, as a baseline to hold the opening against.
  for (int frames = 0; frames < 60; ++frames) quiet.Step();
  for (auto _ : state) {
    const auto window = WindowManager::CreateWindowAsync(WindowOf<Window_ShopOrders>);
    while (!window.Done()) opening.Step();
    window.Result()->Initialize(board);
    window.Result()->Open();
    // The frames after Open go into the same figures as those in which the window was created, so
    // a late hitch counts too.
    for (int frames = 0; frames < 60; ++frames) opening.Step();
    window.Result()->Close();
    // Frames between two openings are played without being timed, which keeps the closing out of
    // the figures.
    WholeGame::Play(60);
  }
  state.counters["before_worst_ms"] = quiet.Share(1);
  opening.Report(state);
}
BENCHMARK(MerchantsBoardOpens)->Unit(benchmark::kMillisecond)->Iterations(5);
}  // namespace
