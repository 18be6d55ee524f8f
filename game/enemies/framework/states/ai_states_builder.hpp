// Implemented by the one component of an enemy that fills its state machine, and so makes it an enemy of some kind.
#pragma once
#include <string>

#include "engine/core/shared.hpp"

class AudioEffect;
class StateMachine;

class IAIStatesBuilder {
 public:
  virtual ~IAIStatesBuilder() = default;
  virtual void SetUpStates(StateMachine& stateMachine) = 0;        // when the enemy is created
  virtual void GoToInitialState(StateMachine& stateMachine) = 0;   // in AI::OnFirstFrame
  virtual const std::string& Family() const = 0;                   // by which statistics count it, such as "skeleton"
  virtual float AttackReach() const { return 0; }                  // in metres
  virtual Ptr<AudioEffect> AlertSound() const { return nullptr; }  // its cry of alarm; only some kinds return theirs
};
