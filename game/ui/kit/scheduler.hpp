// Runs an action once in the next Phase::Update, however often it is requested before that.
#pragma once
#include "engine/core/event.hpp"
#include "game/core/source_key.hpp"

// While a request is pending, further requests with the same key are ignored. The key is free again when the action
// begins. An action doesn't run if its owner was destroyed meanwhile.
namespace Scheduler {
void Schedule(SourceKey key, Callback<void()> action);  // Schedule("HeroStatsRefresh", {this, &HeroStats::Refresh})
void Schedule(Callback<void()> action);  // the key is the method and its object; a closure equals only its own copies

template <class O, class F> void Schedule(O* owner, F action) requires std::is_member_function_pointer_v<F> {
  Schedule(Callback<void()>(owner, action));
}
}  // namespace Scheduler
