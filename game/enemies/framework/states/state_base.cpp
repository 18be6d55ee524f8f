/*
 * Ties a state to the machine that is adding it, and resolves its named transitions through that
 * machine.
 */
#include "game/enemies/framework/states/state_base.hpp"

#include <stdexcept>

#include "game/enemies/framework/states/state_machine.hpp"

// The base is initialized before _machine, so it still sees _adding. The exchange then clears it,
// and a state made outside AddState throws.
StateBase::StateBase()
    : Entity(StateMachine::_adding),
      _machine(StateMachine::_adding ? *std::exchange(StateMachine::_adding, nullptr)
                                     : throw std::logic_error("a state is made by StateMachine::AddState")) {}

Ref<AI> StateBase::Owner() const { return _machine.Owner; }
Ref<SceneObject> StateBase::HostObject() const { return _machine.HostObject; }

StateBase* StateBase::GetTransition(Name name) const {
  // Null if the name was never set or the machine has no such state; a replaced type leads to its
  // replacement.
  auto* type = _transitions.Find(name);
  return type ? _machine.GetState(**type) : nullptr;
}
