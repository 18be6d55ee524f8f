/*
 * Adapts the archer behaviour for a skeleton that may be summoned: it adds a state for following,
 * sends the shouts of summoned skeletons through a limiter, and drops their kill achievement.
 */
#include "game/enemies/humanoids/skeletons/skeleton_ai_archer.hpp"

#include "engine/data/types.hpp"
#include "game/services/achievements/achievement_id_data.hpp"

REGISTER_TYPE(SkeletonAi_Archer);

void SkeletonAi_Archer::SetUpStates(StateMachine& stateMachine) {
  ArcherAI::SetUpStates(stateMachine);
  stateMachine.AddState<Following::State_Follow>(_following);
}

void SkeletonAi_Archer::Describe(Fields& f) {
  ArcherAI::Describe(f);
  _following.Describe(f);
}

void SkeletonAi_Archer::OnCreated() {
  _backSpeed = UnsureBackSpeed.GetRandom();
  ArcherAI::OnCreated();
}

void SkeletonAi_Archer::EachFrame() { _following.Recall(*_ai); }

void SkeletonAi_Archer::Shout(Ref<AudioEffect> sound) {
  if (_ai->IsSummoned)
    _voice.Shout(Tf().Position(), sound);
  else
    Cry(sound);
}

void SkeletonAi_Archer::ReactToHit(const DamageTakenEventArgs& hit) {
  // Immunity only prevents the flinch; the skeleton still turns on its attacker and becomes alert.
  if (!_ai->IgnoresHitReactions() && !_ai->HitReactionImmunity.IsActive()) Flinch(HitAnimation(SideOf(hit.Owner)));
  TurnOnAttacker(hit);
  Alert();
}

void SkeletonAi_Archer::OnDeath(const DamageTakenEventArgs& death) {
  // Cleared before the base class handles the death, so that no achievement is left by then.
  if (_ai->IsSummoned) _killAchievement = nullptr;
  ArcherAI::OnDeath(death);
}
