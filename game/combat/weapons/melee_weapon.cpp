#include "game/combat/weapons/melee_weapon.hpp"

#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/character/wall_between.hpp"
#include "game/combat/damage/damageable_trigger.hpp"
#include "game/combat/damage/target_traits.hpp"
#include "game/combat/feedback/blood_splash_provider.hpp"
#include "game/combat/weapons/effects/swing_trail.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/masteries/hunting/hunting_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MeleeWeapon);

namespace {
constexpr double TouchAgainAfter = 0.25;
constexpr float PushPerSpeed = 5;
constexpr float WearOnFlesh = 1, WearOnWallLight = 2, WearOnWallHeavy = 4;

Pose PoseOf(const Component& part) { return {part.Tf().Position(), part.Tf().Rotation()}; }

// Whether a wall protects a character, since a blade is long enough to reach through it. The limbs of giants have
// colliders of their own and aren't checked: they reach over walls.
bool IsWalledOff(Ref<SceneObject> striker, const Collider& body) {
  return striker && body.Find<CharacterBase>() && IsWallBetween(striker->Tf(), body.Tf());
}
}  // namespace

void MeleeWeapon::Describe(Fields& f) {
  Weapon::Describe(f);
  f("swingSfx", _swingSfx);
  f("hitFleshSfx", _hitFleshSfx);
  f("hitFleshVfx", _hitFleshVfx);
  f("hitFxPreset", _hitFxPreset);
}

void MeleeWeapon::Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) {
  Weapon::Initialize(data, character, slot);
  if (auto trail = Find<SwingTrail>()) _tip = trail->Tip();
  _lastPosition = Tf().Position();
  _tipLastPosition = TipPosition();
}

void MeleeWeapon::StartAttack(float duration, WeaponData::AttackType attackType, HitHandler onHit, LayerMask hitLayers,
                              LayerMask environmentLayers, const ::AnimationTags& animationTags) {
  Weapon::StartAttack(duration, attackType, std::move(onHit), hitLayers, environmentLayers, animationTags);
  SoundManager::PlaySfx(Tf().Position(), _swingSfx);
  _stopAttackAt = Time::Now() + duration;
  ForgetHits();
}

void MeleeWeapon::StopAttack() {
  DisableColliders();
  _stopAttackAt = Time::Now() - 1;
  if (auto trail = Find<SwingTrail>()) trail->StopEmitting();
}

void MeleeWeapon::ForgetHits() {
  _hits.clear();
  _hitHealth.clear();
  _damagedAnyoneThisAttack = false;
}

bool MeleeWeapon::HasHit(Ref<Health> health) const { return Contains(_hitHealth, health); }

void MeleeWeapon::OnFrame() {
  const float seconds = float(Time::Delta());
  if (seconds <= 0) return;
  const Vec3 position = Tf().Position(), tip = TipPosition();
  _cachedVelocity = (position - std::exchange(_lastPosition, position)) / seconds;
  _tipCachedVelocity = (tip - std::exchange(_tipLastPosition, tip)) / seconds;
}

void MeleeWeapon::OnTriggerEnter(Collider& other) {
  if (!_character) return;  // it lies on the ground, and must stay solid
  if (other.IsTrigger()) {
    if (auto bush = other.Find<IShakenByWeapons>()) {
      bush->Shake(Normalized(_cachedVelocity), 1);
      return;
    }
    if (!other.Find<DamageableTrigger>()) return;
  }
  if (other.FindAbove<ISparedByWeapons>()) return;
  if (!IsSwinging()) {
    DisableColliders();
    return;
  }
  if (!NoteTouch(other)) return;
  if (IsWalledOff(_character, other)) return;
  if (auto judge = other.FindAbove<IMeleeHitValidationSource>(); judge && !judge->ValidateHit(*this)) return;

  const HitPointInfo hitPoint = GetHitPoint(other);
  const int layer = other.Object().Layer();
  bool struckHealth = false;
  if (_hitLayers.Has(layer)) {
    struckHealth = StrikeByTrigger(other, hitPoint);
    Push(other);
  } else if (_environmentLayers.Has(layer)) {
    StrikeEnvironment(other, hitPoint);
  }
  if (auto callback = other.FindAbove<IMeleeHitCallback>()) callback->OnHit(*this, hitPoint);
  if (struckHealth && !StrikesSeveral()) StopAttack();
}

bool MeleeWeapon::NoteTouch(Collider& other) {
  std::erase_if(_hits, [](const RecentTouch& touch) { return touch.Until <= Time::Now(); });
  if (std::ranges::count(_hits, Ref<Collider>(&other), &RecentTouch::What) > 0) return false;
  _hits.push_back({&other, Time::Now() + TouchAgainAfter});
  return true;
}

bool MeleeWeapon::StrikeByTrigger(Collider& other, const HitPointInfo& hitPoint) {
  const Ref<Health> found = other.FindAbove<Health>();
  if (!found || !AddUnique(_hitHealth, found)) return false;
  Health& hp = *found;
  _damagedAnyoneThisAttack = true;
  Strike(hp, other, hitPoint, {hitPoint}, {});

  if (auto character = hp.FindAbove<CharacterBase>()) {
    SoundManager::PlaySfx(hitPoint.Point, HitSfxOn(character));
    if (ShowsFleshHit(*character)) HitFleshVfx(hitPoint, FleshHitVfxOn(hp));
  }
  ReduceDurability(WearOnFlesh);
  if (!hp.IsAlive()) ApplyImpulseTo(hp);
  return true;
}

void MeleeWeapon::StrikeEnvironment(Collider& other, const HitPointInfo& hitPoint) {
  if (_stopAttackAt > Time::Now()) FireHit({.Collider = &other, .HitPoint = hitPoint});
  PlayEnvironmentHitFx(other, hitPoint);
  Push(other);
  ReduceDurability(AttackType() == WeaponData::AttackType::Heavy ? WearOnWallHeavy : WearOnWallLight);
}

void MeleeWeapon::Push(const Collider& other) const {
  if (auto body = other.Body(); body && !body->IsKinematic())
    body->AddForce(_cachedVelocity * PushPerSpeed, ForceMode::Impulse);
}

bool MeleeWeapon::Strike(Health& hp, Collider& collider, const HitPointInfo& hitPoint, Tags tags, Name foundBy) {
  if (auto attacker = _character ? _character->Find<PlayerAttacker>() : nullptr) attacker->RaiseBladeLanding(*this, hp);
  tags.Add(MeleeHitPoint{&collider, hitPoint});
  const bool damaged = DealPhysicalDamage(hp, tags);
  _damagedAnyoneThisAttack |= damaged;
  HitTarget.RaiseGuarded(*this, hp);
  FireHit({.Health = &hp, .Collider = &collider, .HitPoint = hitPoint, .CustomData = foundBy, .Damaged = damaged});
  return damaged;
}

bool MeleeWeapon::HitColliders(std::span<const Ref<Collider>> overlapped, WeaponData::AttackType attackType,
                               std::vector<Ref<SceneObject>>* set, const Tags& customData) {
  std::vector<Ref<Collider>> targets(overlapped.begin(), overlapped.end());
  std::erase_if(targets, [this](Ref<Collider> body) { return !body || IsWalledOff(_character, *body); });
  if (!StrikesSeveral()) targets = {_damagedAnyoneThisAttack ? nullptr : NearestTarget(targets)};

  bool struckHealth = false, dealtDamage = false, showsFlesh = false;
  std::vector<Ref<AudioEffect>> sounds;
  Ref<Template> splash;
  HitPointInfo lastStrike;
  for (const Ref<Collider> target : targets) {
    if (!target) continue;
    Collider& collider = *target;
    const Ref<Health> found = collider.FindAbove<Health>();
    const bool strikes =
        found && AddUnique(_hitHealth, found) && (!set || AddUnique(*set, Ref<SceneObject>(&found->Object())));
    if (strikes) {
      Health& hp = *found;
      Tags tags{attackType};
      tags.AddAll(customData);
      lastStrike = GetHitPoint(collider);
      dealtDamage |= Strike(hp, collider, lastStrike, std::move(tags), HitArgs::HitCollidersCall);
      struckHealth = true;

      if (auto character = hp.FindAbove<CharacterBase>()) {
        showsFlesh |= ShowsFleshHit(*character);
        AddUnique(sounds, HitSfxOn(character));
      }
      if (auto own = hp.Find<BloodSplashProvider>()) splash = own->BloodSplashPrefab;
      if (!hp.IsAlive()) ApplyImpulseTo(hp);
    }
    if (auto callback = collider.FindAbove<IMeleeHitCallback>())
      callback->OnHit(*this, strikes ? lastStrike : GetHitPoint(collider));
  }

  if (dealtDamage) {
    for (auto sound : sounds) SoundManager::PlaySfx(lastStrike.Point, sound);
    if (showsFlesh) HitFleshVfx(lastStrike, splash);
  }
  return struckHealth;
}

Ref<Collider> MeleeWeapon::NearestTarget(std::span<const Ref<Collider>> overlapped) const {
  const Vec3 tip = TipPosition();
  Ref<Collider> nearest;
  float least = Infinity;
  for (auto collider : overlapped) {
    const Ref<Health> health = collider ? collider->FindAbove<Health>() : nullptr;
    if (!health || HasHit(health)) continue;
    const float distance = LengthSquared(collider->WorldBounds().Closest(tip) - tip);
    if (distance < least) {
      nearest = collider;
      least = distance;
    }
  }
  return nearest;
}

HitPointInfo MeleeWeapon::GetHitPoint(const Collider& other) const {
  std::optional<HitPointInfo> deepest;
  float depth = -1;
  for (auto own : _colliders) {
    if (!own || !own->Enabled() || !own->IsTrigger()) continue;
    const auto overlap = Physics::Penetrate(*own, PoseOf(*own), other, PoseOf(other));
    if (!overlap || overlap->Depth <= depth) continue;
    depth = overlap->Depth;
    deepest = {other.ClosestPoint(own->WorldBounds().Center()), Normalized(overlap->Direction)};
  }
  if (deepest) return *deepest;

  constexpr float InsideSquared = 0.001f;
  const Vec3 point = other.ClosestPoint(Tf().Position()), back = Tf().Position() - point;
  return {point, LengthSquared(back) > InsideSquared ? Normalized(back) : -Tf().Forward()};
}

std::optional<PierceShieldTag> MeleeWeapon::RollShieldPierce() const {
  if (!_data || !_data->IsSpear() || !_character || !_character->Find<PlayerStats>()) return std::nullopt;
  const auto hunting = Facade::GetMasteryData<HuntingMasteryData>();
  const auto skill = hunting ? hunting->ShieldPierceSpear : nullptr;
  if (!skill || !skill->HasLuck()) return std::nullopt;
  return PierceShieldTag{skill->Pierce()};
}

bool MeleeWeapon::DealPhysicalDamage(Health& hp, const Tags& customData) {
  const auto pierce = RollShieldPierce();
  bool damaged = false;
  for (const DamagePair& pair : ModifiedDamages()) {
    if (pair.Type.IsNot(DamageType::Physical)) continue;  // IWeaponElementalDamage deals elemental damage
    Tags tags;
    tags.Add(pair.Type);
    if (pierce) tags.Add(*pierce);
    tags.Add(AttackType());
    tags.Add(AnimationTags());
    tags.AddAll(customData);
    tags.AddAll(AttackHitData);
    const int amount = RoundToInt(PhysicalDamage(pair, AttackType(), AttackDamageScale, &hp));
    const auto hit = hp.TakeDamage(amount, this, std::move(tags));
    damaged |= hit && hit->ModifiedDamage > 0;
  }
  return damaged;
}

float MeleeWeapon::PhysicalDamage(const DamagePair& pair, WeaponData::AttackType attackType, float damageScale,
                                  Ref<HealthBase> target) const {
  float damage = float(pair.Value);
  if (attackType == WeaponData::AttackType::Heavy && _data) damage *= _data->HeavyDamageScaler();
  damage *= damageScale;
  auto stats = _character ? _character->Find<PlayerStats>() : nullptr;
  if (!stats || pair.Type.IsNot(DamageType::Physical)) return damage;
  return stats->CalculateDamage(pair.Type, damage, {target.Get(), _data.Get()});
}

int MeleeWeapon::EstimateDamageTo(Ref<CharacterBase> target, WeaponData::AttackType attackType, float damageScale,
                                  const Tags& hitData) const {
  if (!_data || !target) return 0;
  int total = 0;
  for (const DamagePair& pair : ModifiedDamages()) {
    if (pair.Type.IsNot(DamageType::Physical)) continue;
    const auto hit = Make<DamageValidationEventArgs>();
    hit->Sender = target->Health();
    hit->Damager = &Object();
    hit->Owner = _character;
    hit->OriginalDamage = hit->ModifiedDamage = RoundToInt(PhysicalDamage(pair, attackType, damageScale, hit->Sender));
    hit->CustomData = {pair.Type, attackType};
    hit->CustomData.AddAll(hitData);
    total += target->EstimateDamageTaken(*hit);
  }
  return total;
}
