#include "game/core/pause_stack.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/time.hpp"

ActivationStack PauseStack::Activator("PauseStack");
ExtraValuesCollection PauseStack::TimeScale;
Event<bool> PauseStack::PauseChanged;

namespace {
const bool connected = [] {
  PauseStack::Activator.StateChanged.Add([](bool paused) {
    PauseStack::TimeScale.Set("PauseStack", paused ? 0 : 1);
    PauseStack::PauseChanged.Raise(paused);
  });
  PauseStack::TimeScale.ValuesChanged.Add([](ExtraValuesCollection& factors) { Time::SetScale(factors.Multiplier()); });
  return true;
}();

START_UP(ResetStatics, [] {
  PauseStack::PauseChanged.Clear();
  PauseStack::Activator.ForceRestoreWithoutNotify();
  PauseStack::TimeScale.Clear();
});
}  // namespace

void PauseStack::ForceRestoreAndUnpause() {
  TimeScale.Clear();
  Activator.ForceRestoreAndDeactivate();
}
