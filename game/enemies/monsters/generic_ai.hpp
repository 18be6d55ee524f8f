// The plainest monster: its animations move it and code turns it. It follows its target however far it is from home.
#pragma once
#include "game/enemies/framework/beast.hpp"
#include "game/enemies/monsters/monster_controller.hpp"

class Ragdoll;

// Its agent is on the same object, where RootMotion finds it.
class GenericAI : public MonsterController, public IBeastKind {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  void Blocked(DamageValidationEventArgs&) override { Stagger(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  class State_Attack;

  void Steer(Vec3 direction) override;
  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void Collapse(const DamageTakenEventArgs& death) override;
  void Stagger() { Flinch("Satyr_Hit", 0); }

  Ref<Ragdoll> _ragdoll;
  float _rotationSpeed = 0, _rotationSpeedInPlace = 0;  // degrees a second, for each 45 degrees that it has to turn
  Vec3 _lastDamagerPosition;
};
