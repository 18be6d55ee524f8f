/*
 * Turns damage into behaviour: a hit may make her flinch, leap away or only cry out, and death
 * puts her weapon, aims and light away. Two tallies lead to a leap, a countdown of hits and a sum
 * of recent damage. The sum also sets a flag that makes the leap end in a gaze.
 */
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/enemies/bosses/medusa/medusa_states.hpp"

namespace {
constexpr float BurstShare = 0.15f;  // of her maximum health
constexpr double BurstPauseSeconds = 3;
constexpr float LightFadeAtDeath = 0.25f;
}  // namespace

// Every hit may grow the stone skin, and turns her on its attacker if she had noticed nobody, even if she doesn't react
// to it.
bool MedusaAi::ReactsTo(const DamageTakenEventArgs& hit) {
  _stoneSkin.GrowIfDue();
  TurnOnAttacker(hit);
  const bool reacts = !_ai->StateMachine().IsIn<State_JumpAway>() && BossController::ReactsTo(hit);
  if (!reacts) Cry(_damage);
  return reacts;
}

void MedusaAi::ReactToHit(const DamageTakenEventArgs& hit) {
  // Counted before the return below, so damage that is not physical still adds to the burst. A
  // burst passes that return whatever its kind, as long as the hit carries a damage type.
  const bool isBurst = CompletesBurst(hit.Damage);
  const Tags& tags = hit.CustomData();
  if (!tags.Has<DamageType>() || (!isBurst && !IsPhysical(tags))) return;

  if (--_remainingGotHitReactions <= 0 || isBurst) JumpAway();
  if (!isBurst && !IsProjectile(hit.Damager)) FlinchAndRecover().Detach();
}

// The pause is measured from hit to hit, not from the first one. With 1000 maximum health the
// limit is 150: hits of 60, 50 and 45, each within 3 s of the last, make 155 and complete a burst,
// and the sum starts again from 0.
bool MedusaAi::CompletesBurst(int damage) {
  if (Time::Now() - _lastDamageTime > BurstPauseSeconds) _recentDamage = 0;
  _lastDamageTime = Time::Now();
  _recentDamage += damage;
  if (float(_recentDamage) < BurstShare * float(_health->MaxValue())) return false;
  _recentDamage = 0;
  _forcePetrifyNext = true;
  return true;
}

void MedusaAi::JumpAway() {
  _remainingGotHitReactions = HitsUntilJumpAway;
  if (_health->IsAlive()) _ai->StateMachine().GoTo<State_JumpAway>();
}

Task<> MedusaAi::FlinchAndRecover() {
  const AnimationData flinch{.Animation = "getHit",
                             .LockLayer = true,
                             .CrossFade = 0.1f,
                             .ExitFixedTimeOffset = 0.1f,
                             .TransitionToSelf = true};
  // If something else cut the flinch short, idle must not play over it.
  if (co_await _animator->Play(flinch)->ExitSuccess()) _animator->Play("idle");
}

void MedusaAi::Collapse(const DamageTakenEventArgs& death) {
  _bow->Object().SetActive(false);
  _arrowPreview->SetActive(false);
  for (const Ref<SceneObject> part : _deactivateOnDeath)
    if (part) part->SetActive(false);
  _bowAim.End();
  _gazeAim.End();
  BossController::Collapse(death);
  _petrificationVfx->Stop();
  FadeGazeLight(0, LightFadeAtDeath);
}
