/*
 * Damages and breaks props, and scatters their pieces. Hard collisions take health, and physical
 * damage shows a hit effect. The death of the health runs Break, which scares the birds, may drop
 * coins and puts the broken template in the object's place. The shards push their pieces away from
 * a centre and destroy them after random lifetimes.
 */
#include "game/world/breakables/destructible.hpp"

#include "engine/physics/contacts.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/clone.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/drops/drop_coins.hpp"
#include "game/props/replace_with.hpp"
#include "game/world/birds/ambient_bird_controller.hpp"

REGISTER_TYPE(Destructible);
REGISTER_TYPE(DestructibleShards);

// The size must match the number of statuses listed, since a missing one would leave a null
// pointer that ElementalPillar dereferences.
std::array<ADot*, 6> Destructible::AllDots() {
  return {&Implementation(IFlammable{}), &Implementation(IElectriciable{}), &Implementation(IWet{}),
          &Implementation(IFreezable{}), &Implementation(IWindable{}),      &Implementation(IRootable{})};
}

void Destructible::OnCreated() {
  Statuses().IsThawedByFire = false;
  Health()->Death.Add(this, [this](const auto&) { Break(); });
  Health()->DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) {
    const auto* type = hit.CustomData().Get<DamageType>();
    if (type && type->Is(DamageType::Physical)) ShowHit(Tf().Position(), hit.CustomData().Get<HitPointInfo>());
  });
}

void Destructible::ShowHit(Vec3 soundAt, const HitPointInfo* hitPoint) const {
  constexpr double HitVfxSeconds = 5;
  SoundManager::PlaySfx(soundAt, _hitSfx);
  // Without a hit point the effect plays at the prop's position, unrotated.
  const Pose at = hitPoint ? Pose{hitPoint->Point, Quat::Look(hitPoint->Normal)} : Pose{Tf().Position(), {}};
  Effects::Play(_hitVfxTemplate, at, HitVfxSeconds);
}

void Destructible::OnCollisionEnter(const Collision& collision) {
  constexpr float AudibleSpeed = 1, SpeedPerDamage = 5;
  const float speed = Length(collision.RelativeVelocity);
  if (speed > AudibleSpeed && !IsInWater()) SoundManager::PlaySfx(Tf().Position(), _collisionSfx);
  // A speed of 12 gives 12 / 5 = 2.4, rounded to 2 damage. At 5 or less the prop only makes a
  // sound, and at 1 or less not even that.
  if (speed > SpeedPerDamage) Health()->TakeDamage(RoundToInt(speed / SpeedPerDamage));
}

void Destructible::Break() {
  for (auto birds : AmbientBirdController::Instances()) birds->AllFlee();
  if (_dropGold) DropGold();
  // A frozen prop leaves its end to the ice, so neither the usual sound nor the replacement
  // happens here. The birds and the coins come first and aren't affected.
  if (IsFrozen()) {
    Statuses().Ice.BrokeOnIceChucks().Detach();
    return;
  }
  SoundManager::PlaySfx(Tf().Position(), _sfx);
  ReplaceWith(Object(), _destroyedTemplate);
}

void Destructible::DropGold() const {
  constexpr float ChanceOfMuch = 0.01f, ChanceOfSome = 0.3f;
  // The second draw is made only if the first fails, so the smaller sum drops in 0.99 * 0.3 =
  // 29.7% of cases, and nothing in 69.3%.
  if (Random::Value() < ChanceOfMuch)
    DropCoins::Drop(Random::Int(35, 50), Tf().Position()).Detach();
  else if (Random::Value() < ChanceOfSome)
    DropCoins::Drop(Random::Int(3, 15), Tf().Position()).Detach();
}

void Destructible::Describe(Fields& f) {
  ElementalCompatibleImplementation::Describe(f);
  f("sfx", _sfx);
  f("destroyedTemplate", _destroyedTemplate);
  f("collisionSfx", _collisionSfx);
  f("dropGold", _dropGold);
  f("hitVfxTemplate", _hitVfxTemplate);
  f("hitSfx", _hitSfx);
}

Task<> DestructibleShards::Burst() {
  for (auto body : _bodies) {
    const Vec3 outwards = Normalized(body->Tf().Position() - _center->Position());
    // A velocity change ignores mass, so heavy and light pieces fly equally fast for the same
    // random value.
    body->AddForce(outwards * _force.GetRandom(), ForceMode::VelocityChange);
    body->AddTorque(outwards * _torque.GetRandom(), ForceMode::VelocityChange);
    body->Object().Destroy(_lifetime.GetRandom());
  }
  // Pieces below this object vanish with it, so it must last as long as the longest-lived of them
  // can.
  Object().Destroy(_lifetime.MaxValue);
  if (!_tempSelfCollisionDisable) co_return;
  SetCollisions(false);
  co_await Wait::Seconds(*_tempSelfCollisionDisable, this);
  SetCollisions(true);
}

void DestructibleShards::SetCollisions(bool enabled) {
  std::vector<Ref<Collider>> earlier;
  for (auto body : _bodies) {
    // A piece may be destroyed before collisions are turned on again, if its lifetime is shorter
    // than that wait.
    const auto piece = body ? body->Find<Collider>() : nullptr;
    if (!piece) continue;
    // Pairing each piece with the earlier ones sets every pair once: four pieces make 0 + 1 + 2 +
    // 3 = 6 calls.
    for (auto other : earlier) Physics::IgnorePair(*other, *piece, !enabled);
    earlier.push_back(piece);
  }
}

void DestructibleShards::Describe(Fields& f) {
  f("bodies", _bodies, Fill::Child);
  f("center", _center, Fill::Self);
  f("force", _force);
  f("torque", _torque);
  f("lifetime", _lifetime);
  f("tempSelfCollisionDisable", _tempSelfCollisionDisable);
}
