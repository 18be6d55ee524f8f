#include "engine/physics/physics.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/damage/out_of_bounds_tag.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/dungeons/hooks/dungeon_elements.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/enemy_achievements.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/items/drops/drop_coins.hpp"
#include "game/items/drops/kill_drop.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr Vec3 AboveBody = Vec3::Up;  // where gold and seals spring from
constexpr float LootboxAlarmMetres = 15;

// A status has the damage type of its element, or one of its own.
struct ElementalStatus {
  DamageType Cause, Status;
};
constexpr ElementalStatus Statuses[]{
    {DamageType::Fire, DamageType::Burn},     {DamageType::Cold, DamageType::Freeze},
    {DamageType::Electro, DamageType::Shock}, {DamageType::Air, DamageType::Weathered},
    {DamageType::Earth, DamageType::Rooting}, {DamageType::Poison, DamageType::Poison},
    {DamageType::Water, DamageType::Wet},
};
}  // namespace

void AI::GiveEnemyDeathRewards(const DamageTakenEventArgs& death) const {
  if (!GivesKillLoot()) return;
  if (death.CustomData().Has<OutOfBoundsTag>()) {
    GiveExperience();
    return;
  }

  const Vec3 dropPoint = Tf().Position() + AboveBody;
  DropGold(dropPoint, GoldScale.Multiplier());
  GiveExperience();
  DropSeal(dropPoint, Object().InScene());
}

void AI::GiveExperience() const {
  const float factor = std::max(1.f, ExpScale.Multiplier() / 2);
  Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.AddExperience(RoundToInt(float(_exp) * factor));
}

float AI::PlayerGoldFind() {
  return Facade::Player ? Facade::Player->Stats().CalculateModified<GoldFindModification>(1) : 1;
}

void AI::DropGold(Vec3 position, float goldScale) const {
  const RangedFloat& range = Random::Value() < 0.5f ? _dropCoins1 : _dropCoins2;
  DropCoins::Drop(RoundToInt(range.GetRandom() * goldScale * PlayerGoldFind()), position).Detach();
}

void AI::RollKillLootAgain() const {
  if (!GivesKillLoot()) return;
  const Vec3 dropPoint = Tf().Position() + AboveBody;
  DropGold(dropPoint, GoldScale.Multiplier());
  DropSeal(dropPoint, Object().InScene());
  if (auto items = Find<KillDrop>()) items->DropLoot();
}

Task<> AI::DropKillLootAt(Vec3 position, float randomizeRadius, Ref<Scene> scene, float goldScale) const {
  if (!GivesKillLoot()) co_return;
  DropGold(position, goldScale);
  DropSeal(position, scene);
  if (auto items = Find<KillDrop>()) co_await items->DropLootAt(position, randomizeRadius, scene);
}

int AI::DungeonStatusMask() const {
  int mask = 0;
  for (Ref<ADot> dot : AllDots()) {
    if (!dot || !dot->IsActive()) continue;
    const DamageType kind = DamageType::FromGuid(dot->DotTypeGuid());
    for (auto& [cause, status] : Statuses)
      if (kind == cause || kind == status) mask |= 1 << int(DungeonElements::Of(cause));
  }
  return mask;
}

void AI::CaptureDungeonFatalHit(const DamageTakenEventArgs&) {
  if (!DungeonHooks::IsRunActive()) return;
  if (_health->IsAlive())
    _dungeonFatalStatusMask.reset();
  else if (!_dungeonFatalStatusMask)
    _dungeonFatalStatusMask = DungeonStatusMask();
}

void AI::RaiseDungeonKill(const DamageTakenEventArgs& death) {
  if (!DungeonHooks::IsRunActive() || _faction == ::Faction::Humans || IsSummoned) return;
  DungeonHooks::EnemyKilled.RaiseLogged(*this, death, _dungeonFatalStatusMask.value_or(DungeonStatusMask()));
}

Ref<AI> AI::MonsterBehind(const DamageTakenEventArgs& args) {
  if (auto projectile = args.Damager ? args.Damager->Find<Projectile>() : nullptr)
    return projectile->Owner() ? projectile->Owner()->Find<AI>() : nullptr;
  const Ref<AI> striker = args.Owner ? args.Owner->Find<AI>() : nullptr;
  return striker && striker->HitsOwnSide() && !IsDamageOverTimeTick(args.CustomData()) ? striker : nullptr;
}

void AI::DamageAchievements(const DamageTakenEventArgs& hit) const {
  if (hit.Damage <= 0 || _faction != ::Faction::Monsters) return;
  const Ref<AI> fellow = MonsterBehind(hit);
  if (!fellow || fellow->_faction != ::Faction::Monsters) return;
  EnemyAchievement::MonsterHitsMonster.Earn();
  if (!_health->IsAlive()) EnemyAchievement::MonsterKillsMonster.Earn();
}

void AI::NotifyNearestEnemies(Vec3 position, SceneObject& target, float radius, bool force) {
  if (radius <= 0) return;
  const Ref<IFactionProvider> provider = target.FindAbove<IFactionProvider>();
  const ::Faction side = provider ? provider->Faction() : ::Faction::Monsters;
  std::vector<Ref<Collider>> near;
  Physics::Overlap(Shape::Sphere(radius), position, near, side.EnemyControllerLayersMask());
  for (auto collider : near) {
    const Ref<::TargetFinder> finder = collider ? collider->Find<::TargetFinder>() : nullptr;
    if (!finder) continue;
    if (force)
      finder->Taunt(&target);
    else if (!finder->Target())
      finder->SetTarget(&target);
  }
}

void AI::NotifyNearestEnemiesAttack(SceneObject& target, float radius, bool force) {
  NotifyNearestEnemies(target.Tf().Position(), target, radius, force);
}

void AI::NotifyNearestEnemiesLootbox(Vec3 position, SceneObject& target, bool force) {
  NotifyNearestEnemies(position, target, LootboxAlarmMetres, force);
}

std::vector<Ref<AI>> AI::PlayerAlliesNear(Vec3 position, float radius) {
  std::vector<Ref<AI>> allies;
  for (Ref<AI> one : Instances())
    if (one && one->_faction == ::Faction::Humans && one->_health->IsAlive() &&
        LengthSquared(one->Tf().Position() - position) <= radius * radius)
      allies.push_back(one);
  return allies;
}
