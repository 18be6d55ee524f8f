// Whole frames under the dome of the Zazar Sickle, which looks in each for enemies and arrows that it could still stop.
#include "benches/game/field.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/powers/myths/zazar_sickle.hpp"
#include "game/mechanics/statuses/enemy_time_stop.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
// Steps of 137 degrees spread neighbours widely: 0, 137, 274, then 411, which is 51. As 137 and
// 360 share no divisor, no direction comes twice within 360 places.
Vec3 Around(int i, float radius) { return Quat::Euler(0, float(i * 137), 0) * Vec3{0, 0, radius}; }

void EnemiesUnderTheDome(benchmark::State& state) {
  constexpr int Enemies = 30, Arrows = 50;
  Field field;
  Player& hero = *Facade::Player;
  // Set before the sickle is equipped and used, and large enough for the dome to outlast the 1800
  // measured frames.
  Assets::Load<UM_ZazarSickle_LordOfTime>("ZazarSickle-LordOfTime").WaitNow()->Duration = 1e6f;
  const Reward sickle(Assets::Load<ItemData>("Item-ZazarSickle").WaitNow());
  hero.Equipment().Equip(Facade::RewardsReceiver->Receive(sickle).at(0));
  std::vector<Ref<AI>> enemies;
  for (int i = 0; i < Enemies; ++i) {
    // The radius grows from 1.6 to 4.5 metres, so the enemies form a spiral around the hero.
    enemies.push_back(Field::Spawn("Enemy-Satyr", Around(i, 1.6f + float(i) / 10)).Find<AI>());
    enemies.back()->Health()->SetImmortal(true);
  }
  Field::Run(0.5);
  hero.Attacker().Attack(WeaponData::AttackType::Heavy);
  Field::Run(2);
  // The arrows are shot after the blow and its two seconds, so they meet a dome that is already
  // there.
  for (int i = 0; i < Arrows; ++i) {
    Projectile& arrow = *Field::Spawn("Projectile-Arrow", Around(i, 5) + Vec3::Up * 3).Find<Projectile>();
    arrow.Layers = {};
    arrow.Shoot(Vec3::Up);
  }
  MeasureFrames(state);
  // Both counters show whether the scene held until the end. The first can reach 30; the second
  // counts whatever projectiles are in flight.
  state.counters["stopped"] = double(std::ranges::count_if(enemies, &EnemyTimeStop::IsStopped));
  state.counters["flying"] = double(Projectile::Flying().size());
}
}  // namespace
BENCHMARK(EnemiesUnderTheDome)->Iterations(1800)->Unit(benchmark::kMillisecond);
