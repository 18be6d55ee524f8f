// How long the frames take in which a merchant's board is made: twelve things are rolled.
#include "benches/game/frame_times.hpp"
#include "benches/game/whole_game.hpp"
#include "engine/assets/assets.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
// To stay under: 4 ms in the worst frame.
void MerchantsBoardOfTwelve(benchmark::State& state) {
  WholeGame game("content", ProjectContext::Start::AtOnce);
  Assets::LoadScene("Start", SceneMode::Alone);
  WholeGame::StepUntil([] { return bool(Facade::Player); });
  for (int frames = 0; frames < 600; ++frames) FrameLoop::Step();  // the loading screen goes

  const auto board = Assets::Load<MerchantDataOrders>("MerchantOrders-Tychon").WaitNow();
  std::vector<double> gatherings;
  FrameTimes frames;
  for (auto _ : state) {
    board->ForceRefresh();
    const auto start = std::chrono::steady_clock::now();
    const auto orders = board->GatherOrders();
    const std::chrono::duration<double, std::milli> first = std::chrono::steady_clock::now() - start;
    gatherings.push_back(first.count());
    while (!orders.Done()) frames.Step();
  }
  state.counters["worst_first_ms"] = std::ranges::max(gatherings);
  state.counters["frames"] = double(frames.Count()) / double(state.iterations());
  if (frames.Count() > 0) frames.Report(state);
}
BENCHMARK(MerchantsBoardOfTwelve)->Unit(benchmark::kMillisecond)->Iterations(200);
}  // namespace
