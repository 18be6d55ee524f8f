// What both kinds of fish-men share: random looks, their calm states, and their reactions to hits.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"
#include "game/enemies/humanoids/fishmen/water_leap_striker.hpp"

class MeleeAttacker;

class FishmanController : public EnemyController, public IWaterLeapStriker {
 public:
  void SetUpStates(StateMachine& stateMachine) override;  // adds the calm states and State_Alert
  void LeapTakeOff(float airTime) override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  static constexpr float StepExitOffset = 0.4f;  // seconds by which steps, dodges and blows overlap what follows

  void ReactToHit(const DamageTakenEventArgs& hit) override;

  Ref<MeleeAttacker> _attacker;

 private:
  class State_IdleStay;

  Renderers _renderers;
  std::vector<Ptr<Material>> _materials;
  std::vector<Ref<SceneObject>> _randomObjects;
};
