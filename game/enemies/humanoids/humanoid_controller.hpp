// What soldiers, skeletons and satyrs share: a reaction for each side from which they are hit, a shield that they
// raise, and a guard that a kick breaks.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"

class MeleeAttacker;

class HumanoidController : public EnemyController, public ISpawnedInitializer {
 public:
  // soldiers/post_states.hpp
  class State_Idle;
  class State_RelaxedWalk;
  class State_AlertAtPost;
  class State_Stun;

  static Name HitAnimation(Side side);

  void Initialize(const SpawnOverrides& overrides) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  static constexpr int TutorialDamage = 2;
  static constexpr int UpperBody = 1;  // the layer of the animator

  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  virtual void ReactToBrokenGuard();  // by a kick

  // Reacts to a block of its own blow: the hero's shield knocks it back and stuns it, any other block makes it flinch.
  void RecoilFromBlock(const DamageValidationEventArgs& args);

  void SteerFeet(Vec3 direction, float backSpeed = 1);  // for a fighter who faces his target while he moves

  void HoldGuard();  // raises the shield, if it has one and its current animation allows it
  void DropGuard();
  void MakeHarmless(MeleeAttacker& attacker);  // for the tutorial

  float _strafeRotationSpeed = 100;  // degrees a second, which EaseTowards multiplies by the TurnValue
};
