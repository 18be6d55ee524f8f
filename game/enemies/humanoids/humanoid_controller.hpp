// What those who bear arms share: they reel by the side they are hit from, raise a shield, and lose it to a kick.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"

class MeleeAttacker;

class HumanoidController : public EnemyController, public ISpawnedInitializer {
 public:
  void Initialize(const SpawnOverrides& overrides) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  static constexpr int TutorialDamage = 2;

  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  Name HitAnimation(Side side) const;

  void HoldGuard();  // with the upper body, if it has a shield and what its legs do allows it
  void DropGuard();
  void MakeHarmless(MeleeAttacker& attacker);  // for the tutorial

  float _strafeRotationSpeed = 100;  // degrees a second
};
