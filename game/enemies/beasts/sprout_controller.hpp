// What mushroom and plant share: two near attacks, and now and then a leap from a little farther away.
#pragma once
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/beast.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"

class SproutController : public EnemyController, public IBlockableAttacker, public IBeastKind {
 public:
  float AttackReach() const override { return std::max(_farAttackRange, _attackRange); }
  Ptr<AudioEffect> AlertSound() const override { return _alert; }
  void Blocked(DamageValidationEventArgs&) override { Flinch(_moves.Hit); }

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  struct Moves {
    Name Walk, Hit;
    Name Guard;             // while it waits within reach, or can't get nearer
    AnimationList Strafes;  // while it waits out of reach
    AnimationList Attacks;
    Name FarAttack;
    bool FarAttackHitsByLanding = false;  // instead of at its "hit" event
    RangedFloat Size;
  };
  explicit SproutController(const Moves& moves) : _moves(moves) {}

  void AddFightingStates(StateMachine& stateMachine);  // chase, battle, attack and leash return
  virtual Ref<AudioEffect> CryOf(Name /*attack*/) const { return _attack; }

  Attackers _attackers;
  bool _canJumpHit = false;  // a far attack is under way, and hasn't struck by its landing yet

 private:
  class State_Chase;
  class State_Battle;
  class State_Attack;

  void Steer(Vec3 direction) override { TurnIfFlagged(direction, _strafeRotationSpeed); }
  void ReactToHit(const DamageTakenEventArgs& hit) override;

  const Moves& _moves;
  float _farAttackRange = 2.9f;
  float _strafeRotationSpeed = 100;  // degrees a second
  UpdateTimer _nextFarAttackTimer;
};
