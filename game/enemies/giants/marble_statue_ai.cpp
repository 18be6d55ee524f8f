#include "game/enemies/giants/marble_statue_ai.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/giants/marble_statue_debris.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/attack/knock_back_hit_env.hpp"
#include "game/player/player.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MarbleStatueAI);

void MarbleStatueAI::Describe(Fields& f) {
  EnemyController::Describe(f);
  _arms.Describe(f);
  f("attackRangeNear", _attackRangeNear);
  f("attackRangeMid", _attackRangeMid);
  f("strafeRotationSpeed", _strafeRotationSpeed);
  f("footStepSfx", _footStepSfx);
  f("hitGroundSfx", _hitGroundSfx);
  f("castBeginSfx", _castBeginSfx);
  f("castEndSfx", _castEndSfx);
  f("stepSfx", _stepSfx);
  f("debrisTemplate", _debrisTemplate, Fill::Required);
  f("castVfx", _castVfx);
}

void MarbleStatueAI::OnCreated() {
  EnemyController::OnCreated();
  _health->DamageValidation.Add(DamageValidationId::FirstSelf, this, &MarbleStatueAI::StoneSkin);
  _animator->EventFired.Add(this, &MarbleStatueAI::OnAnimationEvent);
  _arms.TakeUp(Object());
}

void MarbleStatueAI::Steer(Vec3 direction) {
  EnemyController::Steer(direction);
  TurnIfFlagged(direction, _strafeRotationSpeed);
}

void MarbleStatueAI::StoneSkin(DamageValidationEventArgs& hit) {
  if (Object().Layer() != Faction::Monsters.AllyControllerLayer()) {
    hit.ModifiedDamage = 0;
    return;
  }
  const Ref<IKnockBackHitEnv> striker = hit.Owner ? hit.Owner->Find<IKnockBackHitEnv>() : nullptr;
  if (striker && hit.Damager && hit.Damager->Find<MeleeWeapon>()) striker->EnvHitKnockBack();
}

void MarbleStatueAI::ReactToHit(const DamageTakenEventArgs& hit) {
  TurnOnAttacker(hit);
  Alert();
}

void MarbleStatueAI::OnAnimationEvent(const AnimationEvent& event) {
  if (event.Text == Name("step")) {
    Cry(_footStepSfx);
    _arms.CameraShaker->Fire();
    if (!_stepSfx.empty()) _stepSfx[size_t(std::clamp(event.Integer, 0, int(_stepSfx.size()) - 1))]->Play();
  } else if (event.Text == Name("hit")) {
    if (_arms.ShakeGround(event)) Cry(_hitGroundSfx);
  }
}

void MarbleStatueAI::OnDeath(const DamageTakenEventArgs& death) {
  SetEnabled(false);
  if (!_itsBoss && _killAchievement && Facade::AchievementsProvider)
    Facade::AchievementsProvider->Unlock(_killAchievement->ApiId()).Detach();
  Cry(_death);
  Crumble(death).Detach();
}

// It leaves the fight as all the dead do, but its body is moved by its death animation, not by physics.
Task<> MarbleStatueAI::Crumble(DamageTakenEventArgs death) {
  if (_ai->DeathDelayer.IsActive()) co_await Wait::Until(this, [this] { return !_ai->DeathDelayer.IsActive(); });
  _ai->ActivateRagdoll(death);
  for (const Ref<RigidBody> body : _ai->Bodies()) body->SetKinematic(true);
  for (const Ref<Collider> collider : _ai->Colliders()) collider->Object().SetLayer(Layers::Index("Default"));
  _mover->SetEnabled(true);

  Animator& figure = _animator->Animator();
  _animator->SetEnabled(true);
  figure.SetEnabled(true);
  _animator->SetLocked(false);
  co_await _animator->PlayLocked("Death")->ExitSuccess();
  if (!Alive() || Dying()) co_return;  // it was streamed out as it fell

  _animator->SetEnabled(false);
  figure.SetEnabled(false);
  SceneObject& debris = MarbleStatueDebris::StandIn(_debrisTemplate->Root(), figure.Object(), Tf().Parent());
  debris.Find<MarbleStatueDebris>()->BrokeDelayed();
  Object().Destroy();
}
