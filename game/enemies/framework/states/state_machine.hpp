// Holds the states of an enemy, or of any other thing that has several, and runs one of them at a time.
#pragma once
#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/core/event.hpp"
#include "game/enemies/framework/states/state_base.hpp"

class StateMachine : public Entity {
 public:
  using Entity::Entity;

  Ref<AI> Owner;  // none for a machine that something else steps
  Ref<SceneObject> HostObject;
  StateBase* PinnedState = nullptr;  // while there is one, the machine goes nowhere else

  void BeginInitialize(Ref<AI> owner, Ref<SceneObject> hostObject) {
    Owner = owner;
    HostObject = hostObject;
  }
  template <class T, class... A> T& AddState(A&&... arguments);
  // Adds a state that is found by whoever asks for TReplaced: a kind's own in the place of a shared one.
  template <class TState, class TReplaced, class... A> TState& ReplaceState(A&&... arguments);
  void EndInitialize();

  // The first state of exactly this class, or of the one that replaces it.
  StateBase* GetState(const std::type_info& type) const;
  template <class T> T* GetState() const { return As<T>(GetState(typeid(T))); }
  template <class T> T* FindState() const;  // the first that is a T in any way; replacements don't count
  const std::type_info& GetStateTypeAsKey(const std::type_info& type) const;

  StateBase* CurrentState() const { return _currentState; }
  template <class T> bool IsIn() const { return As<T>(_currentState); }  // by class, base or mark

  void GoTo(StateBase* state);  // also to none, and to the current one, which is left and entered again
  template <class T> void GoTo() { GoTo(GetState<T>()); }
  void Pin(StateBase* state) { PinnedState = state; }
  void Unpin() { PinnedState = nullptr; }

  void Update();
  void DelayedCall(float delay, Callback<void()> action);  // counts only the time in which the machine is stepped

 private:
  friend class StateBase;
  struct DelayedCallPair {
    float RemainingDelay;
    Callback<void()> Action;
  };
  struct Replacement {
    const std::type_info *Asked, *Found;
  };
  void Replace(const std::type_info& asked, const std::type_info& found);
  void RunDelayedCalls();
  bool Allows(StateBase* next) const;
  void WatchForRefusedMove(const StateBase& asker);

  static inline StateMachine* _adding = nullptr;  // tells a new state whose it is, so that states need no constructor

  std::vector<std::unique_ptr<StateBase>> _states;
  std::vector<DelayedCallPair> _delayedCalls;
  std::vector<Replacement> _replacedTyped;
  StateBase* _currentState = nullptr;
  int _requestsInVain = 0;  // that its animator had refused at the last step
};

template <class T, class... A> T& StateMachine::AddState(A&&... arguments) {
  _adding = this;
  auto state = std::make_unique<T>(std::forward<A>(arguments)...);
  T& added = *state;
  _states.push_back(std::move(state));
  return added;
}

template <class TState, class TReplaced, class... A> TState& StateMachine::ReplaceState(A&&... arguments) {
  Replace(typeid(TReplaced), typeid(TState));
  return AddState<TState>(std::forward<A>(arguments)...);
}

template <class T> T* StateMachine::FindState() const {
  for (auto& state : _states)
    if (T* found = As<T>(state.get())) return found;
  return nullptr;
}
