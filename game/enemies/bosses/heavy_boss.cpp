#include "game/enemies/bosses/heavy_boss.hpp"

#include "engine/camera/impulse.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

void HeavyBoss::Describe(Fields& f) {
  BossController::Describe(f);
  _arms.Describe(f);
  f("strafeRotationSpeed", _strafeRotationSpeed);
  f("damage2", _damage2);
  f("damage3", _damage3);
  f("footStepSfx", _footStepSfx);
  f("hitGroundSfx", _hitGroundSfx);
}

void HeavyBoss::OnCreated() {
  BossController::OnCreated();
  _animator->EventFired.Add(this, &HeavyBoss::OnAnimationEvent);
  _arms.TakeUp(Object());
  _ai->HeavyHitResponseDelegate = {this, [](const DamageTakenEventArgs&) {}};  // heavy hits don't knock a giant down
}

bool HeavyBoss::TakeOn(Ref<SceneObject> foe) {
  const Ref<::Health> life = foe ? foe->Find<::Health>() : nullptr;
  if (!life || !life->IsAlive()) return false;
  _ai->TargetFinder()->SetTarget(foe);
  return true;
}

void HeavyBoss::Steer(Vec3 direction) {
  BossController::Steer(direction);
  TurnIfFlagged(direction, _strafeRotationSpeed);
}

bool HeavyBoss::IsUnflinching() const {
  return _animator->Is("invulnerable") || _ai->StateMachine().IsIn<EnemyController::State_Attack>();
}

static bool IsShot(Ref<SceneObject> damager) {
  return damager && (damager->Find<Projectile>() || damager->Find<RangedWeapon>());
}

void HeavyBoss::ReactToHit(const DamageTakenEventArgs& hit) {
  Cry(_damage2);
  Cry(_damage3);
  if (IsUnflinching()) return;
  WakeUp(hit);
  if (!IsShot(hit.Damager)) Flinch("Hit");
}

void HeavyBoss::OnAnimationEvent(const AnimationEvent& event) {
  if (event.Text == Name("step")) {
    Cry(_footStepSfx);
    _arms.CameraShaker->Fire();
  } else if (event.Text == Name("scream")) {
    Scream();
  } else if (event.Text == _groundHit) {
    Cry(_hitGroundSfx);
    _arms.ShakeGround(event);
  }
}
