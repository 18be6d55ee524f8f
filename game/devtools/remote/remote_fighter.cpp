#include "game/devtools/remote/remote_fighter.hpp"

#include "engine/physics/physics.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/devtools/remote/real_now.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"

namespace {
constexpr float HurtShare = 0.5f;
constexpr double BetweenSips = 3, GivesUpAfter = 12;
constexpr double SeesABlowAfter = 0.2, TooLateAfter = 0.8;  // of its beginning
constexpr float BlowMargin = 1;                             // blows carry the body forward
constexpr float SafeMetres = 7;
// Shares of his stamina: who spends the last of it gets slow and weak.
constexpr float SpentBelow = 0.1f, BreathlessBelow = 0.3f, RestedFrom = 0.85f;

Vec3 WayTo(const Player& hero, const AI& foe) { return Flat(foe.Tf().Position() - hero.Tf().Position()); }

// Through a palisade he would only blunt his blade.
bool IsWalledOff(const Player& hero, const AI& foe) {
  static const LayerMask walls = Layers::Mask({"Default", "skip-navmesh"});
  const Vec3 way = WayTo(hero, foe);
  const auto hit = Physics::Ray(hero.Tf().Position() + Vec3::Up, Normalized(way), Length(way), walls, Triggers::Ignore);
  return hit && !hit->Collider->Tf().IsUnder(foe.Tf()) && !hit->Collider->Tf().IsUnder(hero.Tf());
}
}  // namespace

RemoteFighter::RemoteFighter(Player& hero) : _hero(&hero), _progressAt(RealNow()), _drankAt(RealNow() - BetweenSips) {}

bool RemoteFighter::WantsToDrink() const {
  const auto& belt = _hero->Equipment().Potion();
  const auto potion = belt.Data().As<HealPotionData>();
  return _hero->Health()->NormalizedValue() < HurtShare && RealNow() - _drankAt > BetweenSips && potion &&
         potion->HasSip(belt.Item());
}

bool RemoteFighter::IsOutOfBreath() {
  const float stamina = _hero->Stamina().NormalizedValue();
  _isOutOfBreath = stamina < (_isOutOfBreath ? RestedFrom : BreathlessBelow);
  return _isOutOfBreath;
}

bool RemoteFighter::IsWorthFighting(const Ref<AI>& one, float metres) const {
  return one && one->Running() && one->Faction() == Faction::Monsters && one->Health()->IsAlive() &&
         !one->IsDormant() && Length(WayTo(*_hero, *one)) < metres && !Contains(_givenUp, one);
}

Ref<AI> RemoteFighter::Nearest(float metres) const {
  Ref<AI> nearest;
  for (const auto& one : AI::Instances())
    if (IsWorthFighting(one, metres)) {
      nearest = one;
      metres = Length(WayTo(*_hero, *one));
    }
  return nearest;
}

Ref<AI> RemoteFighter::WhoStrikes() const {
  for (const auto& one : AI::Instances()) {
    if (!one || !one->IsAttacking() || !IsWorthFighting(one, one->AttackReach() + BlowMargin)) continue;
    const double since = Time::Now() - one->LastAttackStartedAt;
    if (since > SeesABlowAfter && since < TooLateAfter) return one;
  }
  return nullptr;
}

// Archers on a roof are nobody's fault: he leaves those whom he can't hurt.
void RemoteFighter::WatchProgress(AI& foe) {
  const int health = foe.Health()->Value(), before = std::exchange(_foeHealth, health);
  const bool isTheSame = std::exchange(_foe, &foe) == &foe;
  if (isTheSame && health < before) _progressAt = RealNow();
  if (RealNow() - _progressAt < GivesUpAfter) return;
  _givenUp.push_back(&foe);
  _progressAt = RealNow();
}

RemoteFighter::Decision RemoteFighter::Decide(float metres) {
  if (auto striker = WhoStrikes()) {
    const Vec3 way = Normalized(WayTo(*_hero, *striker));
    const float stamina = _hero->Stamina().NormalizedValue();
    if (stamina > BreathlessBelow) return {Move::Roll, striker, Quat::Euler(0, 110, 0) * way};
    if (_hero->Equipment().IsShielded() && stamina > SpentBelow) return {Move::Block, striker, way};
  }
  if (WantsToDrink()) {
    _drankAt = RealNow();
    return {Move::Drink};
  }
  const auto foe = Nearest(metres);
  if (!foe) {
    _progressAt = RealNow();
    return {};
  }
  WatchProgress(*foe);
  const Vec3 way = WayTo(*_hero, *foe);
  if (IsOutOfBreath() && Length(way) < SafeMetres) return {Move::Recover, foe, Quat::Euler(0, 150, 0) * way};
  const float reach = RemoteHero::WithinSwordsReach + foe->ControllerRadius() / 2;
  return {Length(way) > reach || IsWalledOff(*_hero, *foe) ? Move::Approach : Move::Strike, foe, way};
}
