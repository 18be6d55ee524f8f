// Whole frames among enemies who wait for their turn to attack, and walk round the hero meanwhile. With pair:0 the hero
// lacks the second of the two weapons that make them wait, so none does.
#include "benches/game/field.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
void EnemiesWaitingTheirTurn(benchmark::State& state) {
  constexpr int Enemies = 30;
  const bool hasPair = state.range(0) != 0;
  Field field;
  PlayerEquipment& worn = Facade::Player->Equipment();
  auto hold = [&](std::string_view weapon, PlayerEquipmentSlot& hand) {
    hand.Equip(Facade::RewardsReceiver->Receive(Reward(Assets::Load<ItemData>(weapon).WaitNow())).at(0));
  };
  hold("Item-HeraclesClub", worn.RightArm());
  if (hasPair) hold("Item-HeraclesSword", worn.LeftArm());
  std::vector<Ref<AI>> enemies;
  for (int i = 0; i < Enemies; ++i) {
    const Vec3 place = Quat::Euler(0, float(i * 137), 0) * Vec3{0, 0, 2 + float(i) / 8};
    enemies.push_back(Field::Spawn("Enemy-Satyr", place).Find<AI>());
    enemies.back()->Health()->SetImmortal(true);
  }
  Field::Run(5);
  MeasureFrames(state);
  state.counters["waiting"] =
      double(std::ranges::count_if(enemies, [](Ref<AI> enemy) { return enemy->TargetFinder()->IsRedirected(); }));
}
}  // namespace
BENCHMARK(EnemiesWaitingTheirTurn)->ArgName("pair")->Arg(0)->Arg(1)->Iterations(1800)->Unit(benchmark::kMillisecond);
