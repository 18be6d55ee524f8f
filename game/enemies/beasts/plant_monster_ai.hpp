// The biting plant: passes for a shut bud until it is roused, and then walks on its roots.
#pragma once
#include "game/enemies/beasts/sprout_controller.hpp"

class PlantMonsterAi : public SproutController {
 public:
  PlantMonsterAi();
  void SetUpStates(StateMachine& stateMachine) override;

  void OnCreated() override;
  void OnControllerHit(const ControllerHit&) override;

 private:
  class State_IdleStay;
  class State_Alert;

  static const Moves OwnMoves;
  void Collapse(const DamageTakenEventArgs& death) override { FallApart(death).Detach(); }
  Task<> FallApart(DamageTakenEventArgs death);
};
