// How the skeleton fights at arm's length.
#pragma once
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/humanoids/skeletons/skeleton_ai_melee.hpp"

// A skeleton that can parry adapts to its target's weapon: it walks towards a blade with its guard up, and often lunges
// at an archer, unless it is summoned.
class SkeletonAi_Melee::State_Battle : public StateOf<SkeletonAi_Melee, MeleeBattle> {
 public:
  State_Battle();
  void Enter(StateBase* lastState) override;
  StateBase* Update() override;
  void Exit(StateBase*) override;

 private:
  float Reach() const override;
  bool BidesItsTime() const override { return _canParryNow || StateOf::BidesItsTime(); }
  bool AwaitsBlow() const override;
  StateBase* FarAttack(float distance) override;
  StateBase* Circle() override;
  StateBase* Idle(Name animation) override;

  void SizeUpTarget();
  void ParryObserving(DamageValidationEventArgs& args);
  Task<> Parry(Ref<CharacterBase> attacker);

  bool _canParryNow = false, _isDefensive = false, _parring = false;
  Name _strafe;
  float _nextStrafeTime = -1;
  UpdateTimer _nextStrafeTimer, _nextFarAttackTimer;
};

class SkeletonAi_Melee::State_Attack : public StateOf<SkeletonAi_Melee, MeleeAttack> {
 public:
  enum class Approach { Close, Far, Intercept };
  StateBase* From(Approach approach);

  void Enter(StateBase* lastState) override;
  void Exit(StateBase*) override { _approach = Approach::Close; }

 private:
  StateBase* Act() override;
  void AttackAsAlly();
  AnimationList Moves() const;
  void Bind(ITransitionResult& blow, NpcEquipment::Slot& arm, std::initializer_list<Name> hits,
            std::initializer_list<Name> swings);

  Approach _approach = Approach::Close;
  bool _hasActedAsAlly = false;
};
