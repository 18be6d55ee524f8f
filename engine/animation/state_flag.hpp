// Raises an integer parameter of the animator while a state plays: "movement", "attack", "roll".
#pragma once
#include <unordered_map>

#include "engine/animation/state_behaviour.hpp"

class StateFlag : public StateBehaviour {
 public:
  explicit StateFlag(Name flagName) : _flagName(flagName) {}
  ~StateFlag() override;

  Name FlagName() const { return _flagName; }

  // By the full path of the state on which the flag was last entered.
  static std::unordered_map<Name, const StateFlag*>& AllFlagStates();

  void OnEnter(Animator& animator, const StateInfo& state, int layer) override;
  void OnExit(Animator& animator, const StateInfo& state, int layer) override;

 private:
  Name _flagName;
};
