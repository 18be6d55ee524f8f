// What those who bear arms share: they reel by the side they are hit from, raise a shield, and lose it to a kick.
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

  void RecoilFromBlock(const DamageValidationEventArgs& args);  // a shield throws it off its guard; else it flinches

  void SteerFeet(Vec3 direction, float backSpeed = 1);  // for one who faces his target wherever he goes

  void HoldGuard();  // with the upper body, if it has a shield and what its legs do allows it
  void DropGuard();
  void MakeHarmless(MeleeAttacker& attacker);  // for the tutorial

  float _strafeRotationSpeed = 100;  // degrees a second
};
