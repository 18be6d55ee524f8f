// The fish-man with a bow. Unlike other archers he steers by turning, even when he walks backwards.
#pragma once
#include "engine/math/curve.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/humanoids/fishmen/fishman_controller.hpp"

class WeaponBow;

class FishmenAI_Archer : public FishmanController, public ISpawnedInitializer {
 public:
  void LeapSwing() override {}
  void LeapStrike() override;

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return 0; }
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class State_LeashReturn;

  void Steer(Vec3 direction) override;
  bool IsOffPost() const;
  Vec3 Goal(const SceneObject& target) const { return IsOffPost() ? _initialPlace : target.Tf().Position(); }
  Ref<WeaponBow> Bow() const;
  bool LeapHit(MeleeAttacker::Colliders overlapped, const WeaponBow& bow);

  RangedFloat _shootRate{4, 7};
  Curve _shootRateByLevel = Curve::Constant(1);
  bool _keepPosition = false;
  float _leapStrikeScale = 0.4f;  // of the bow's physical damage
  bool _moveBackwards = false;
};
