// One thing that an enemy does, and the marks by which others tell what kind of thing it is.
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

  virtual void Initialize(StateMachine&) {}  // once, when all states are there
  virtual void Enter(StateBase* /*lastState*/) {}
  virtual void Exit(StateBase* /*nextState*/) {}
  virtual StateBase* Update() = 0;  // the state to be in next: `this` to stay
  virtual void Refrain() {}         // `Update` chose an attack that is forbidden: what it does in this step instead

  StateMachine& Machine() const { return _machine; }
  Ref<AI> Owner() const;
  Ref<SceneObject> HostObject() const;

  // For states that several kinds share: whoever adds one says where its named ways out lead.
  template <class T> StateBase& SetTransition(Name name) {
    _transitions[name] = &typeid(T);
    return *this;
  }
  StateBase* GetTransition(Name name) const;

 private:
  StateMachine& _machine;
  Table<Name, const std::type_info*> _transitions;
};

struct IAttackState {  // entering it needs AI::MayAttack, and stamps the owner's LastAttackStartedAt
  virtual ~IAttackState() = default;
};
struct IDormantState {  // the enemy sleeps
  virtual ~IDormantState() = default;
};
struct IEmergingState {  // the enemy comes out of the ground or the water
  virtual ~IEmergingState() = default;
};
