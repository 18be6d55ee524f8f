// Adds 1 to an integer parameter of the animator while a state plays: "movement", "attack", "roll".
#pragma once
#include <unordered_map>

#include "engine/animation/state_behaviour.hpp"

class StateFlag : public StateBehaviour {
 public:
  explicit StateFlag(Name flagName) : _flagName(flagName) {}
  ~StateFlag() override;

  Name FlagName() const { return _flagName; }

  // For each state, by its full path, the flag that was last set by entering it.
  static std::unordered_map<Name, const StateFlag*>& AllFlagStates();

  void OnEnter(Animator& animator, const StateInfo& state, int layer) override;
  void OnExit(Animator& animator, const StateInfo& state, int layer) override;

 private:
  Name _flagName;
};
