// Behind his shield, the hero walks into thirty enemies. What the shove costs is the difference to a plain hoplon.
#include "benches/game/field.hpp"
#include "engine/input/input.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
// Ninety frames make one walk into the crowd, so the 1800 iterations hold 20 walks.
constexpr int FramesOfAWalk = 90, Columns = 6;

void BehindAShield(benchmark::State& state, const char* shield) {
  Field field;
  Player& hero = *Facade::Player;
  hero.Equipment().Equip(Facade::RewardsReceiver->Receive(Reward(Assets::Load<ItemData>(shield).WaitNow())).at(0));
  std::vector<Ref<AI>> crowd;
  for (int i = 0; i < state.range(); ++i) {
    crowd.push_back(Field::Spawn("Enemy-Satyr", {}).Find<AI>());
    crowd.back()->AttackBlocker.Activate("bench");
  }
  InputDevice& pad = Input::Connect({.Kind = DeviceKind::Gamepad, .Name = "bench"});
  // Both controls are queued once and no release follows, so the shield stays up and the stick
  // stays forward for the whole run.
  Input::Queue(pad, PadControl::LeftShoulder, true);
  Input::Queue(pad, PadControl::LeftStick, Vec2{0, 1});
  Field::Run(1);

  auto lineUp = [&] {
    // The hero starts 1.2 metres in front of the first row, which stands at z = 0, and faces it.
    hero.Tf().SetPosition({0, 0, -1.2f});
    hero.Tf().SetRotation({});
    hero.Stamina().Restore();
    // Rows of six, 0.8 metres apart and centred on x = 0. Enemy 0 stands at (-2, 0, 0), enemy 29
    // in column 5 of row 4 at (2, 0, 3.2).
    for (int i = 0; i < int(crowd.size()); ++i)
      crowd[size_t(i)]->Tf().SetPosition(
          {(float(i % Columns) - (Columns - 1) / 2.f) * 0.8f, 0, float(i / Columns) * 0.8f});
  };
  FrameTimes frames;
  for (auto _ : state) {
    // Count is still 0 before the first step, so the crowd is also lined up for the first walk,
    // and again at 90, 180 and so on.
    if (frames.Count() % FramesOfAWalk == 0) lineUp();
    frames.Step();
  }
  frames.Report(state);
}
}  // namespace

BENCHMARK_CAPTURE(BehindAShield, plain, "Item-Hoplon")->Arg(30)->Iterations(1800)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BehindAShield, shove, "Item-LaconianHoplon")
    ->Arg(30)
    ->Iterations(1800)
    ->Unit(benchmark::kMillisecond);
