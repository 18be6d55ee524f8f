/*
 * Combines pauses, other time factors and the window's focus into one speed for the engine's
 * clock. A change of the activator sets a factor of 0 or 1 in the time scale, whose own event then
 * applies the product of all factors. While the focus is elsewhere, 0 is applied instead, but the
 * factors are kept for the return.
 */
#include "game/core/pause_stack.hpp"

#include "engine/core/application.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/time.hpp"

ActivationStack PauseStack::Activator("PauseStack");
ExtraValuesCollection PauseStack::TimeScale;
Event<bool> PauseStack::PauseChanged;

namespace {
// True while another program has the focus. Time stands still then, no matter who pauses or resumes the game.
bool isLeft = false;
void FollowTimeScale() { Time::SetScale(isLeft ? 0 : PauseStack::TimeScale.Multiplier()); }

// Must stay below the definitions of Activator and TimeScale: statics of one source file are
// constructed from top to bottom, and the lambda already uses both.
const bool connected = [] {
  PauseStack::Activator.StateChanged.Add([](bool paused) {
    PauseStack::TimeScale.Set("PauseStack", paused ? 0 : 1);
    PauseStack::PauseChanged.Raise(paused);
  });
  PauseStack::TimeScale.ValuesChanged.Add([](ExtraValuesCollection&) { FollowTimeScale(); });
  return true;
}();

START_UP(ResetStatics, [] {
  isLeft = false;
  PauseStack::PauseChanged.Clear();
  PauseStack::Activator.ForceRestoreWithoutNotify();
  PauseStack::TimeScale.Clear();
  FollowTimeScale();
});
START_UP(Services, [] {
  Application::FocusChanged.Add([](bool hasFocus) {
    isLeft = !hasFocus;
    FollowTimeScale();
  });
});
}  // namespace

void PauseStack::ForceRestoreAndUnpause() {
  TimeScale.Clear();
  Activator.ForceRestoreAndDeactivate();
}
