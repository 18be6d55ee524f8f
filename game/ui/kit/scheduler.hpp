// Turns the many requests of one frame into one run at the next update step.
#pragma once
#include "engine/core/event.hpp"
#include "game/core/source_key.hpp"

// While a key waits, further requests under it are dropped. It is free again when its action begins. Nothing runs for
// an owner who has died meanwhile.
namespace Scheduler {
void Schedule(SourceKey key, Callback<void()> action);  // Schedule("ValidateHands", {this, &Hands::Validate})
void Schedule(Callback<void()> action);  // the key is the method and its object; a closure equals only its own copies

template <class O, class F> void Schedule(O* owner, F action) requires std::is_member_function_pointer_v<F> {
  Schedule(Callback<void()>(owner, action));
}
}  // namespace Scheduler
