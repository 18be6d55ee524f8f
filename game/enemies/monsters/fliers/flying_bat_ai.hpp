// The bat: hangs asleep at its roost, and once woken bites from near and screams from afar.
#pragma once
#include "engine/math/curve.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"
#include "game/enemies/monsters/fliers/flying_monster.hpp"
#include "game/enemies/monsters/fliers/scream_attack.hpp"

// While it is awake, its animations move it and code only turns it. To sleep, it glides to its roost: the place where
// it was spawned.
class FlyingBatAi : public FlyingMonster {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max(_attackRange, _rangedAttackRange.MaxValue); }
  void Initialize(const SpawnOverrides&) override;
  void FlyTowards(Vec3 point) { TurnTowards(Normalized(point - Tf().Position()), _rotationSpeed); }

  void OnCreated() override;
  void OnControllerHit(const ControllerHit& hit) override;
  void Describe(Fields& f) override;

 private:
  class State_Sleep;
  class State_Battle;
  class State_AttackMelee;
  class State_AttackRanged;

  void Fly() override;
  void Stagger() override { Flinch("Got Hit"); }
  void PassThroughScenery(bool passes);
  void GlideToRoost();

  Ref<MeleeAttacker> _attacker;
  ScreamAttack _scream{this};
  RangedFloat _rangedAttackRange{3, 6};
  float _rotationSpeed = 100;  // degrees a second
  Ptr<AudioEffect> _wingFlap;

  Renderers _renderers;
  std::vector<Ptr<Material>> _materials;
  Curve _scale = Curve::Constant(1);  // its size, by a random number from 0 to 1

  Ref<Transform> _sleepPointTopRef;  // the point of its body by which it hangs
  float _roostArrivalDistance = 3;
  bool _initialized = false;
};
