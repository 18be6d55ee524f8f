// Waiting for several tasks, or with a time limit.
#pragma once
#include <vector>

#include "engine/core/completion_source.hpp"
#include "engine/core/wait.hpp"

// Ends when all have ended. Then throws what the first of them failed with, if one did.
Task<> WhenAll(std::vector<Task<>> tasks);

// Ends with the first that ends and gives its index; one that has ended already wins at once, in their order. The
// others run on. The winner's failure isn't thrown here: ask its task.
Task<size_t> WhenAny(std::vector<Task<>> tasks);

// Whether the task ends within so many seconds: one that has ended already does, even with 0. Only the waiting is
// limited, never the work. What a task throws in time is thrown here, what it throws later is dropped.
Task<bool> AnsweredWithin(Task<> task, double seconds, Clock clock = Clock::Scaled);

template <class T> Task<> WithoutResult(Task<T> task) { co_await task; }
template <class T> Task<bool> AnsweredWithin(Task<T> task, double seconds, Clock clock = Clock::Scaled) {
  return AnsweredWithin(WithoutResult(task), seconds, clock);
}

// Waits for the task until the token is cancelled, and then throws Cancelled. The work goes on.
Task<> OrCancelled(Task<> task, CancelToken token);
