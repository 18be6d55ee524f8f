/*
 * The flower's head is a mass on a spring, held at a fixed distance from the foot of the stem.
 * OnFrame pulls it towards a rest point that noise shifts like wind, and OnLateFrame then draws
 * the stem as a curve up to where the head ended. Hits come in through the health's damage
 * validation, which either cuts the flower or pushes its head and may prick the attacker a moment
 * later.
 */
#include "game/world/plants/iron_thistle_flower.hpp"

#include "engine/data/types.hpp"
#include "engine/math/noise.hpp"
#include "engine/render/line_renderer.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/props/replace_with.hpp"

REGISTER_TYPE(IronThistleFlower);

void IronThistleFlower::OnCreated() {
  // Shifts the flower's place in the noise, so that neighbours don't sway in step.
  _randomSeed = Random::Float(0, 100);
  _head->SetLocalPosition(Vec3::Up * _stemHeight);
  _health->DamageValidation.Add(DamageValidationId::FirstSelf, this,
                                [this](DamageValidationEventArgs& hit) { OnHit(hit); });
}

void IronThistleFlower::OnFrame() {
  const float time = float(Time::Now()) * _windSpeed + _randomSeed;
  const Vec3 wind = Vec3{PerlinNoise(time, 0) - 0.5f, 0, PerlinNoise(0, time) - 0.5f} * (2 * _windStrength);
  Swing(wind + Vec3::Up * _stemHeight, float(Time::Delta()));
}

void IronThistleFlower::Swing(Vec3 rest, float seconds) {
  const Vec3 head = _head->LocalPosition();
  // Velocity changes first and then moves the head. With the default values, a head 0.1 off its
  // rest point and standing still gains 0.1 of speed in 0.02 s: 0.1 * 50 * 0.02.
  _currentVelocity += ((rest - head) * _stiffness - _currentVelocity * _damping) * (seconds / _mass);
  const Vec3 outwards = Normalized(head + _currentVelocity * seconds);
  _head->SetLocalPosition(outwards * _stemHeight);
  // The head can't move along the stem, so that part of the velocity is dropped. Otherwise it
  // would build up and distort later swings.
  _currentVelocity = ProjectOnPlane(_currentVelocity, outwards);
}

void IronThistleFlower::OnLateFrame() {
  constexpr size_t Points = 5;
  constexpr float LeastBend = 1.05f;
  const Vec3 head = _head->LocalPosition();
  for (size_t i = 0; i < Points; ++i) {
    const float share = float(i) / (Points - 1), bent = std::pow(share, _bendCurve);
    // At the default curve of 1.5, the middle point has half of the height but only 0.35 of the
    // sideways offset, which bends the stem. Up to 1.05 all three axes shrink alike, so the stem
    // is a straight line.
    const float risen = _bendCurve > LeastBend ? share : bent;
    _lineRenderer->SetPoint(i, Tf().ToWorld({head.X * bent, head.Y * risen, head.Z * bent}));
  }
}

void IronThistleFlower::OnHit(DamageValidationEventArgs& hit) {
  // Ends without a Bend, so damage with this tag can't set off another prick.
  if (hit.CustomData.Has<ThornsTag>()) {
    hit.ModifiedDamage = 0;
    return;
  }
  if (const auto blade = hit.Damager ? hit.Damager->Find<MeleeWeapon>() : nullptr;
      blade && blade->Data() && blade->Data()->IsSword()) {
    Cut();
    return;
  }
  hit.ModifiedDamage = 0;
  const bool isFromAfar = hit.Damager && hit.Damager->Find<Projectile>();
  const Vec3 towardsAttacker = hit.Owner ? Normalized(hit.Owner->Tf().Position() - Tf().Position()) : Tf().Forward();
  Bend(towardsAttacker, hit.Owner && !isFromAfar ? hit.Owner->Find<Health>() : nullptr).Detach();
}

void IronThistleFlower::Cut() {
  if (Dying()) return;  // a blade hits once for each kind of damage that it deals, and there is only one flower
  ShowBlow();
  if (_dropResource) _dropResource->DropItem(_head->Position(), Object().InScene()).Detach();
  ReplaceWith(Object(), _cutVariantTemplate);
}

Task<> IronThistleFlower::Bend(Vec3 towardsAttacker, Ref<Health> toPrick) {
  constexpr double SwingBackSeconds = 0.25;
  // Blows in the same frame merge into one, with the direction and target of the first. The flag
  // falls after one frame, so a new blow may begin while an earlier one still waits to prick.
  if (std::exchange(_scheduled, true)) co_return;
  co_await Wait::NextFrame(this);
  _scheduled = false;

  ShowBlow();
  _currentVelocity += Tf().DirectionToLocal(-towardsAttacker) * (_hitForceMultiplier / _mass);
  co_await Wait::Seconds(SwingBackSeconds, this);
  // The target is null from the start for projectiles and for hits without an owner, and it is
  // checked after the wait because the attacker may be gone by then.
  if (toPrick) toPrick->TakeDamage(_damage.Value, this, {_damage.Type});
}

void IronThistleFlower::ShowBlow() const {
  constexpr double VfxSeconds = 3;
  SoundManager::PlaySfx(_head->Position(), _hitSfx);
  Effects::Play(_hitVfx, {_head->Position(), _head->Rotation()}, VfxSeconds);
}

void IronThistleFlower::Describe(Fields& f) {
  f("lineRenderer", _lineRenderer, Fill::Child);
  f("health", _health, Fill::Self);
  f("head", _head, Fill::Required);
  f("damage", _damage);
  f("cutVariantTemplate", _cutVariantTemplate, Fill::Required);
  f("dropResource", _dropResource);
  f("hitSfx", _hitSfx);
  f("hitVfx", _hitVfx);
  f("stiffness", _stiffness);
  f("damping", _damping);
  f("mass", _mass);
  f("hitForceMultiplier", _hitForceMultiplier);
  f("stemHeight", _stemHeight);
  f("bendCurve", _bendCurve);
  f("windStrength", _windStrength);
  f("windSpeed", _windSpeed);
}
