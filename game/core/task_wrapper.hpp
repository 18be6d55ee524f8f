// Background work whose first run happens on the caller's thread.
#pragma once
#include <exception>

#include "engine/core/name.hpp"
#include "engine/core/workers.hpp"

// For all other background work use Workers::Run.
namespace TaskWrapper {

bool IsFirstOfKind(Name kind);  // false from the second call with this kind on

// Runs the first work of a kind on the calling thread, so that its results exist when this returns, and later work of
// the same kind on worker threads. If the work throws, the task fails.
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
