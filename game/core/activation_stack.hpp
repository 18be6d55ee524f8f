// A switch that is on for as long as any of its users wants it on.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "game/core/source_key.hpp"

// It is on from the first activation until the last one is withdrawn. One with a key counts once, however often it is
// given; one without counts every time. What a handler throws reaches the caller; the state has changed already.
class ActivationStack {
 public:
  explicit ActivationStack(Name name = "unknown") : DebugName(name) {}
  template <class O, class F> ActivationStack(O* owner, F onActivationChanged, Name name = "unknown")
      : DebugName(name) {
    StateChanged.Add(owner, std::move(onActivationChanged));
  }

  Event<bool> StateChanged;  // comes before the other two
  Event<> Activated, Deactivated;

  bool IsActive() const { return _callsCount > 0; }
  int StackState() const { return _callsCount; }
  const std::vector<SourceKey>& Activators() const { return _activators; }  // those with a key
  bool Contains(SourceKey activator) const;

  // These say whether the call turned the stack on or off.
  bool Activate();
  bool Activate(SourceKey activator);
  bool TryDeactivate();
  bool TryDeactivate(SourceKey activator);
  bool Set(SourceKey activator, bool isOn) { return isOn ? Activate(activator) : TryDeactivate(activator); }

  void ForceRestoreAndDeactivate();  // tells that it is off even if it was off before
  void ForceRestoreWithoutNotify();

  const Name DebugName;

 private:
  void Tell(bool active);
  std::vector<SourceKey> _activators;
  int _callsCount = 0;
};
