/*
 * Counts activations, with or without a key, in one number and raises events when it leaves or
 * reaches zero.
 */
#include "game/core/activation_stack.hpp"

#include <algorithm>

bool ActivationStack::Contains(SourceKey activator) const {
  return std::ranges::find(_activators, activator) != _activators.end();
}

bool ActivationStack::Activate() {
  // The count changes before the events, so handlers already see the new state.
  if (++_callsCount > 1) return false;
  Tell(true);
  return true;
}
bool ActivationStack::Activate(SourceKey activator) {
  if (Contains(activator)) return false;
  _activators.push_back(activator);
  return Activate();
}

bool ActivationStack::TryDeactivate() {
  if (_callsCount < 1) return false;
  if (--_callsCount == 0) Tell(false);
  return _callsCount < 1;
}
bool ActivationStack::TryDeactivate(SourceKey activator) {
  // The key is erased first: one that isn't in the list must not lower the count that other users
  // hold up.
  return std::erase(_activators, activator) > 0 && TryDeactivate();
}

void ActivationStack::ForceRestoreAndDeactivate() {
  ForceRestoreWithoutNotify();
  Tell(false);
}
void ActivationStack::ForceRestoreWithoutNotify() {
  _callsCount = 0;
  _activators.clear();
}

void ActivationStack::Tell(bool active) {
  StateChanged.Raise(active);
  if (active)
    Activated.Raise();
  else
    Deactivated.Raise();
}
