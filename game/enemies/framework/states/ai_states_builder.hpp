// The one component of an enemy that says what kind it is, by filling its state machine.
#pragma once
#include <string>

#include "engine/core/shared.hpp"

class AudioEffect;
class StateMachine;

class IAIStatesBuilder {
 public:
  virtual ~IAIStatesBuilder() = default;
  virtual void SetUpStates(StateMachine& stateMachine) = 0;        // when the enemy is created
  virtual void GoToInitialState(StateMachine& stateMachine) = 0;   // before its first frame
  virtual const std::string& Family() const = 0;  // in the statistics: "skeleton", whatever weapon it carries
  virtual float AttackReach() const { return 0; }                  // in metres
  virtual Ptr<AudioEffect> AlertSound() const { return nullptr; }  // for mechanics that alarm it
};
