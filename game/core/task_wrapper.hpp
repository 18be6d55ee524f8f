// Background work whose first run happens on the caller's thread.
#pragma once
#include <exception>

#include "engine/core/name.hpp"
#include "engine/core/workers.hpp"

// Other work goes to Workers::Run, and pauses of real time are `Wait::Seconds(0.2, this, Clock::Real)`.
namespace TaskWrapper {

bool IsFirstOfKind(Name kind);  // and remembers that it came

// The first run of a kind happens at once, so that what it prepares is there when this returns. The later ones go to
// workers. What the work throws comes out of the task.
template <class F> Task<> RunFirstOfKindOnMainThread(Name kind, F work) {
  if (!IsFirstOfKind(kind)) return Workers::Run(std::move(work));
  CompletionSource<> done(nullptr);
  try {
    work();
    done.TrySet();
  } catch (...) { done.TryFail(std::current_exception()); }
  return done.Task();
}

}  // namespace TaskWrapper
