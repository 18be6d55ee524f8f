// A switch that is on for as long as any of its users wants it on.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "game/core/source_key.hpp"

// It is on from the first activation until the last one is withdrawn. An activation with a key counts once, however
// often it is repeated; one without a key counts every time. An exception from a handler reaches the caller, but the
// state has changed by then.
class ActivationStack {
 public:
  explicit ActivationStack(Name name = "unknown") : DebugName(name) {}
  template <class O, class F> ActivationStack(O* owner, F onActivationChanged, Name name = "unknown")
      : DebugName(name) {
    StateChanged.Add(owner, std::move(onActivationChanged));
  }

  Event<bool> StateChanged;  // raised before Activated and Deactivated
  Event<> Activated, Deactivated;

  bool IsActive() const { return _callsCount > 0; }
  int StackState() const { return _callsCount; }
  const std::vector<SourceKey>& Activators() const { return _activators; }  // only those with a key
  bool Contains(SourceKey activator) const;

  // These return whether the call turned the stack on or off.
  bool Activate();
  bool Activate(SourceKey activator);
  bool TryDeactivate();
  bool TryDeactivate(SourceKey activator);
  bool Set(SourceKey activator, bool isOn) { return isOn ? Activate(activator) : TryDeactivate(activator); }

  void ForceRestoreAndDeactivate();  // raises the events even if the stack was inactive
  void ForceRestoreWithoutNotify();

  const Name DebugName;

 private:
  void Tell(bool active);
  std::vector<SourceKey> _activators;
  int _callsCount = 0;
};
