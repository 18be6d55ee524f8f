/*
 * Judges by the time since the last noted press or use of the interface whether an opening window
 * was asked for. If not, its interactions are blocked for a while under a key of their own, by
 * which AreHeld recognises this block.
 */
#include "game/ui/kit/windows/unasked_windows.hpp"

#include "engine/core/start_up.hpp"
#include "engine/ui/ui_events.hpp"
#include "game/ui/kit/windows/window_base.hpp"

namespace {
constexpr double Never = -1e9;
constexpr double SoonAfter = 1;  // its template may have to be read first
constexpr std::string_view Key = "unasked";
double lastAsked = Never;

bool HasAsked() {
  const UiEvents* events = UiEvents::Current();
  return Time::Now(Clock::Unscaled) - std::max(lastAsked, events ? events->LastUse() : Never) < SoonAfter;
}

Task<> Hold(Ref<WindowBase> window) {
  window->InteractionsBlocker().Activate(Key);
  // The wait is tied to the window: if it ends early, the window isn't touched any more.
  if (co_await Wait::Seconds(UnaskedWindows::Seconds, window, Clock::Unscaled).Quiet())
    window->InteractionsBlocker().TryDeactivate(Key);
}
}  // namespace

START_UP(ResetStatics, [] {
  lastAsked = Never;
  UnaskedWindows::Seconds = 0.7;
});

void UnaskedWindows::NoteAsked() { lastAsked = Time::Now(Clock::Unscaled); }

void UnaskedWindows::HoldPresses(WindowBase& window) {
  if (Seconds > 0 && !HasAsked()) Hold(&window).Detach();
}

bool UnaskedWindows::AreHeld(WindowBase& window) { return window.InteractionsBlocker().Contains(Key); }
