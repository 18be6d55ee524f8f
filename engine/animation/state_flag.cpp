#include "engine/animation/state_flag.hpp"

#include "engine/animation/animator.hpp"

std::unordered_map<Name, const StateFlag*>& StateFlag::AllFlagStates() {
  static auto& all = *new std::unordered_map<Name, const StateFlag*>;  // outlives the controllers
  return all;
}

StateFlag::~StateFlag() {
  std::erase_if(AllFlagStates(), [&](auto& entry) { return entry.second == this; });
}
void StateFlag::OnEnter(Animator& animator, const StateInfo& state, int) {
  AllFlagStates()[state.FullPath] = this;
  animator.SetInteger(_flagName, animator.Integer(_flagName) + 1);
}
void StateFlag::OnExit(Animator& animator, const StateInfo&, int) {
  animator.SetInteger(_flagName, std::max(animator.Integer(_flagName) - 1, 0));
}
