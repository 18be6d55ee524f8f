// A state of an enemy's state machine, and the interfaces that mark kinds of states.
#pragma once
#include <typeinfo>

#include "engine/core/name.hpp"
#include "engine/core/ref.hpp"
#include "engine/core/table.hpp"

class AI;
class SceneObject;
class StateMachine;

// Made by StateMachine::AddState, and a part of that machine: it may own callbacks and routines.
class StateBase : public Entity {
 public:
  StateBase();

  virtual void Initialize(StateMachine&) {}  // called once, when all states are added
  virtual void Enter(StateBase* /*lastState*/) {}
  virtual void Exit(StateBase* /*nextState*/) {}
  virtual StateBase* Update() = 0;  // returns the next state, or `this` to stay
  virtual void Refrain() {}         // called if `Update` returned an attack that is forbidden, instead of entering it

  StateMachine& Machine() const { return _machine; }
  Ref<AI> Owner() const;
  Ref<SceneObject> HostObject() const;

  // Lets the code that adds a state set where its transitions lead. Only a state that calls GetTransition heeds it.
  template <class T> StateBase& SetTransition(Name name) {
    _transitions[name] = &typeid(T);
    return *this;
  }
  StateBase* GetTransition(Name name) const;

 private:
  StateMachine& _machine;
  Table<Name, const std::type_info*> _transitions;
};

// If Update returns such a state, it is entered only if AI::MayAttack allows that, or directly after another attack.
// Entering it sets the owner's LastAttackStartedAt.
struct IAttackState {
  virtual ~IAttackState() = default;
};
struct IDormantState {  // the enemy sleeps
  virtual ~IDormantState() = default;
};
struct IEmergingState {  // the enemy comes out of the ground
  virtual ~IEmergingState() = default;
};
