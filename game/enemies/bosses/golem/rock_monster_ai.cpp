#include "game/enemies/bosses/golem/rock_monster_ai.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/bosses/golem/rock_monster_as_boss.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/world/mechanisms/laser_weapon.hpp"

REGISTER_TYPE(RockMonsterAI);

void RockMonsterAI::Describe(Fields& f) {
  BossController::Describe(f);
  f("impulse", _impulse, Fill::Self);
  f("laser", _laser, Fill::Required);
  f("hit1", _hit1);
  f("hit2", _hit2);
  f("hit3", _hit3);
  f("stepR", _stepR, Fill::Required);
  f("stepL", _stepL, Fill::Required);
  f("landedHit", _landedHit);
  f("laserRange", _laserRange);
  f("maxRangeFromInitialPoint", _maxRangeFromInitialPoint);
  f("legBrokenSfx", _legBrokenSfx);
  f("assembling", _assembling);
  f("footStepSfx", _footStepSfx);
  f("whooshSfx", _whooshSfx);
  f("hit2Sfx", _hit2Sfx);
  f("hitSfx", _hitSfx);
  f("stepLVfx", _stepLVfx, Fill::Required);
  f("stepRVfx", _stepRVfx, Fill::Required);
  f("landedVfx", _landedVfx);
  f("hit2Vfx", _hit2Vfx, Fill::Required);
  f("hit3Vfx", _hit3Vfx, Fill::Required);
  f("jumpVfxPrefab", _jumpVfxPrefab);
  f("hit2ShockwaveVfxPrefab", _hit2ShockwaveVfxPrefab);
  f("legsHp", _legsHp);
  f("legsDeathVfx", _legsDeathVfx);
  f("slashes", _slashes);
  f("targetColliders", _targetColliders);
}

void RockMonsterAI::OnCreated() {
  BossController::OnCreated();
  _laser->Object().SetActive(false);
  for (const auto part : _targetColliders) part->SetEnabled(false);
  for (size_t i = 0; i < _legsHp.size(); ++i)
    SetUpLeg(*_legsHp[i], i < _legsDeathVfx.size() ? _legsDeathVfx[i] : nullptr);
  _health->DamageValidation.Add(DamageValidationId::FirstSelf, this, [this](DamageValidationEventArgs& hit) {
    if (!hit.CustomData.Has<BrokenLegTag>() || IsRubble()) hit.ModifiedDamage = 0;
  });
  _animator->EventFired.Add(this, &RockMonsterAI::OnAnimationEvent);
  _ai->HeavyHitResponseDelegate = {this, [](const DamageTakenEventArgs&) {}};  // heavy hits don't knock a giant down
}

void RockMonsterAI::SetUpLeg(::Health& leg, Ref<ParticleSystem> deathVfx) {
  leg.DamageValidation.Add(DamageValidationId::Armour, _ai.Get(), &AI::ArmourDamageValidation);
  leg.DamageValidation.Add(DamageValidationId::FirstSelf, this, [this](DamageValidationEventArgs& hit) {
    if (IsRubble()) hit.ModifiedDamage = 0;
  });
  leg.DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) {
    const Tags& tags = hit.CustomData();
    if (hit.Damage > 0 && !tags.Has<AttackBlockedEventTag>() && IsPhysical(tags)) Cry(_hitSfx);
  });
  leg.Death.Add(this, [this](const DamageTakenEventArgs&) { BreakLeg(); });
  if (deathVfx) leg.Death.Add(deathVfx.Get(), [deathVfx](const DamageTakenEventArgs&) { deathVfx->Play(); });
}

void RockMonsterAI::BreakLeg() {
  if (!_health->IsAlive()) return;
  Cry(_legBrokenSfx);
  Flinch("GotHit", 0);
  for (const auto leg : _legsHp) leg->Restore();
  _health->TakeDamage(_legsHp.front()->MaxValue(), nullptr, {BrokenLegTag{}});
}

// Rounds the turn value, so the golem walks straight on unless the direction is more than 22.5 degrees off.
void RockMonsterAI::Steer(Vec3 direction) {
  const float turn = std::nearbyint(TurnValue(Tf().Forward(), direction));
  _animator->Animator().SetFloat("x", turn, SteeringDamping, float(Time::Delta()));
}

void RockMonsterAI::OnAnimationEvent(const AnimationEvent& event) {
  if (event.Text == Name("step-l")) Tread(_stepLVfx, _stepL);
  if (event.Text == Name("step-r")) Tread(_stepRVfx, _stepR);
  if (event.Text != Name("slash")) return;
  if (!_slashes.empty()) _slashes[size_t(std::clamp(event.Integer, 0, int(_slashes.size()) - 1))]->Play();
  Cry(_whooshSfx);
}

void RockMonsterAI::Tread(Ref<ParticleSystem> dust, Ref<MeleeAttacker> foot) const {
  constexpr float Shake = 0.1f;
  dust->Play();
  Cry(_footStepSfx);
  foot->HitColliders();
  _impulse->Fire(Shake);
}

void RockMonsterAI::OnDeath(const DamageTakenEventArgs& death) {
  SetEnabled(false);
  for (const auto part : _targetColliders) part->SetEnabled(false);
  for (const auto leg : _legsHp) leg->Kill();
  TellOfDeath();
  RockMonsterAsBoss::AdvanceQuest().Detach();
  Crumble(death).Detach();
}

Task<> RockMonsterAI::Crumble(DamageTakenEventArgs death) {
  _laser->Object().SetActive(false);
  co_await PlayDeath("Death", AnimationData::DefaultCrossFade)->WaitForTime(RockMonsterAsBoss::FallSeconds);
  if (!Alive() || Dying()) co_return;
  Cry(_death);
  _ai->ActivateRagdoll(death);
}
