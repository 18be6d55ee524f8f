/*
 * Combines tasks that are already running: these routines only wait, and none of them stops the
 * work it waits for.
 */
#include "engine/core/task_groups.hpp"

namespace {
Task<> TellWhenDone(Task<> task, size_t index, CompletionSource<size_t> first) {
  try {
    co_await task;
  } catch (...) {  // whoever needs the error gets it from the task
  }
  first.TrySet(index);
}
}  // namespace

Task<> WhenAll(std::vector<Task<>> tasks) {
  std::exception_ptr error;
  // Waiting in list order costs no extra time, and makes the error kept the first in the list, not
  // the earliest.
  for (auto& task : tasks) {
    try {
      co_await task;
    } catch (...) {
      if (!error) error = std::current_exception();
    }
  }
  if (error) std::rethrow_exception(error);
}

Task<size_t> WhenAny(std::vector<Task<>> tasks) {
  CompletionSource<size_t> first(nullptr);
  for (size_t i = 0; i < tasks.size(); ++i)
    if (tasks[i].Done()) co_return i;
  for (size_t i = 0; i < tasks.size(); ++i) TellWhenDone(tasks[i], i, first).Detach();
  co_return co_await first.Task();
}

Task<bool> AnsweredWithin(Task<> task, double seconds, Clock clock) {
  // Index 1 is the pause. Done is asked again, since the task may have ended before this routine
  // resumes.
  if (!task.Done() && co_await WhenAny({task, Wait::Seconds(seconds, {}, clock)}) == 1 && !task.Done()) co_return false;
  co_await task;
  co_return true;
}

Task<> OrCancelled(Task<> task, CancelToken token) {
  CancelSource over = CancelSource::Linked(token);
  Finally stopAsking{[&] { over.Cancel(); }};
  // The condition is never true, so only cancelling ends this wait.
  co_await WhenAny({task, Wait::Until(over, [] { return false; })});
  if (!task.Done()) throw Cancelled{};
  co_await task;
}
