// What both fish-men share: a look of his own for each, their calm states, and how they take a hit.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"
#include "game/enemies/humanoids/fishmen/water_leap_striker.hpp"

class MeleeAttacker;

class FishmanController : public EnemyController, public IWaterLeapStriker {
 public:
  void SetUpStates(StateMachine& stateMachine) override;  // the calm ones and State_Alert
  void LeapTakeOff(float airTime) override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  static constexpr float StepExitOffset = 0.4f;  // by which single steps, dodges and blows run into what follows

  void ReactToHit(const DamageTakenEventArgs& hit) override;

  Ref<MeleeAttacker> _attacker;

 private:
  class State_IdleStay;

  Renderers _renderers;
  std::vector<Ptr<Material>> _materials;
  std::vector<Ref<SceneObject>> _randomObjects;
};
