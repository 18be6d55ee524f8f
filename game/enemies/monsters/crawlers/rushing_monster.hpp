// What spider and mantis share: they wait motionless, rush in, and stand still again between their strikes.
#pragma once
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/framework/beast.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/framework/root_motion.hpp"

// While it rushes, code moves it at a constant speed. The movement in its running animation only makes the feet match
// the ground, and isn't applied.
class RushingMonster : public EnemyController, public IBlockableAttacker, public IBeastKind {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  Ptr<AudioEffect> AlertSound() const override { return _alert; }
  void Blocked(DamageValidationEventArgs&) override { Flinch("Hit"); }

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  virtual AnimationList Attacks() const = 0;
  virtual void Hit(const AnimationEvent& event) = 0;
  void EachFrame() override;
  void Steer(Vec3 direction) override;
  Vec3 StepOfClip() const override { return IsRushing() ? Vec3::Zero : EnemyController::StepOfClip(); }

 private:
  class State_Battle;
  class State_Attack;

  bool IsRushing() const;
  bool ReactsTo(const DamageTakenEventArgs& hit) override { return IsFirstHurt(hit); }
  void ReactToHit(const DamageTakenEventArgs& hit) override;

  float _moveSpeed = 3, _rotateSpeed = 180;  // metres and degrees a second
  RangedFloat _scale{1};
  Ref<RootMotion> _clipMotion;
};
