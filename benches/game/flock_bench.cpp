// Whole frames among enemies who are full of feathers, each of which moves with the bone that it sticks in.
#include "benches/game/field.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/powers/flock/flock_feather.hpp"
#include "game/mechanics/powers/flock/the_flock.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
void EnemiesFullOfFeathers(benchmark::State& state) {
  constexpr int Enemies = 30;
  Field field;
  Player& hero = *Facade::Player;
  const auto flock = Assets::Load<UM_FlockFeathers_TheFlock>("Flock-TheFlock").WaitNow();
  flock->FeatherLifetime = 1e6f;
  auto hold = [&](std::string_view blade, PlayerEquipmentSlot& hand) {
    hand.Equip(Facade::RewardsReceiver->Receive(Reward(Assets::Load<ItemData>(blade).WaitNow())).at(0));
  };
  hold("Item-StymphalianQuill", hero.Equipment().RightArm());
  hold("Item-StymphalianTalon", hero.Equipment().LeftArm());
  std::vector<Ref<AI>> enemies;
  for (int i = 0; i < Enemies; ++i) {
    const Vec3 place = Quat::Euler(0, float(i * 137), 0) * Vec3{0, 0, 2 + float(i) / 8};
    enemies.push_back(Field::Spawn("Enemy-Satyr", place).Find<AI>());
    enemies.back()->Health()->SetImmortal(true);
  }
  Field::Run(1);
  const size_t all = size_t(Enemies * flock->MaxFeathers);
  for (int tries = 0; tries < 100 && Scenes::FindAll<FlockFeather>().size() < all; ++tries) {
    hero.Stamina().Restore();
    hero.Attacker().Attack(WeaponData::AttackType::Light);
    Field::Run(0.1);
    for (const Ref<AI> enemy : enemies) {
      Weapon::HitArgs hit;
      hit.Weapon = hero.Equipment().RightArm().Instance().As<Weapon>();
      hit.Health = enemy->Health();
      hit.Damaged = true;
      hero.Attacker().OnHit.Raise(hit);
    }
    Field::Run(1.5);
  }
  MeasureFrames(state);
  state.counters["feathers"] = double(Scenes::FindAll<FlockFeather>().size());
}
}  // namespace
BENCHMARK(EnemiesFullOfFeathers)->Iterations(1800)->Unit(benchmark::kMillisecond);
