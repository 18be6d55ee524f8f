/*
 * Passes the function calls of animation clips on as events, which WaitForEvent turns into
 * something a coroutine can await.
 */
#include "game/core/animator_events.hpp"

#include <algorithm>

#include "engine/data/types.hpp"

REGISTER_TYPE(AnimatorEvents);

void AnimatorEvents::Signal(Name text) { EventFired.Raise({.Text = text}); }

Task<> AnimatorEvents::WaitForEvent(Name eventName) {
  CompletionSource<> fired(this);
  auto listening = EventFired.Subscribe(this, [fired, eventName](const AnimationEvent& event) {
    if (event.Text == eventName) fired.TrySet();
  });
  co_await fired.Task();
}

bool AnimatorEvents::OnAnimationEvent(Name function, const AnimationEvent& event) {
  static constexpr Name texts[] = {"Strike",       "Hit",   "FootL",    "FootR",      "Land",
                                   "WeaponSwitch", "Shoot", "SetIsAir", "SetIsGround"};
  // "Ev" passes on the whole event. The named functions pass on only their name, so "Hit" arrives
  // with that text and without the clip's other data.
  if (function == "Ev")
    EventFired.Raise(event);
  else if (std::ranges::find(texts, function) != std::end(texts))
    Signal(function);
  else
    return false;
  return true;
}
