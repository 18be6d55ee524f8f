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

  Ref<AI> Owner;  // null if the machine isn't an AI's
  Ref<SceneObject> HostObject;
  StateBase* PinnedState = nullptr;  // if set, GoTo ignores all other states

  void BeginInitialize(Ref<AI> owner, Ref<SceneObject> hostObject) {
    Owner = owner;
    HostObject = hostObject;
  }
  template <class T, class... A> T& AddState(A&&... arguments);
  // Adds a state that GetState<TReplaced> returns from then on: a kind of enemy replaces a shared state by its own.
  template <class TState, class TReplaced, class... A> TState& ReplaceState(A&&... arguments);
  void EndInitialize();

  // Returns the first state of exactly this class, or of the class that replaces it; null if there is none.
  StateBase* GetState(const std::type_info& type) const;
  template <class T> T* GetState() const { return As<T>(GetState(typeid(T))); }
  template <class T> T* FindState() const;  // the first that is a T or derives from it; may be null
  const std::type_info& GetStateTypeAsKey(const std::type_info& type) const;

  StateBase* CurrentState() const { return _currentState; }
  template <class T> bool IsIn() const { return As<T>(_currentState); }  // T: its class, a base or an interface

  void GoTo(StateBase* state);  // null: no state; the current state: it is exited and entered again
  template <class T> void GoTo() { GoTo(GetState<T>()); }
  void Pin(StateBase* state) { PinnedState = state; }
  void Unpin() { PinnedState = nullptr; }

  void Update();
  void DelayedCall(float delay, Callback<void()> action);  // the delay runs only while the machine is updated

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

  static inline StateMachine* _adding = nullptr;  // gives a new state its machine, so that states need no constructor

  std::vector<std::unique_ptr<StateBase>> _states;
  std::vector<DelayedCallPair> _delayedCalls;
  std::vector<Replacement> _replacedTyped;
  StateBase* _currentState = nullptr;
  int _requestsInVain = 0;  // its animator's RequestsInVain().Count at the last update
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
