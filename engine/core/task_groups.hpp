// Waiting for several tasks, or with a time limit.
#pragma once
#include <vector>

#include "engine/core/completion_source.hpp"
#include "engine/core/wait.hpp"

// Ends when all tasks have ended. If some have failed or were cancelled, it throws the exception of the first of these
// in the list: Cancelled for a cancelled one.
Task<> WhenAll(std::vector<Task<>> tasks);

// Ends with the first task that ends, and returns its index. If some have ended already, the first of them in the list
// wins. The others run on. What the winner throws isn't thrown here, but by its own task.
Task<size_t> WhenAny(std::vector<Task<>> tasks);

// Returns whether the task ends within this many seconds; true for a task that has ended already, even with 0. Only the
// waiting is limited, not the work. What the task throws in time is thrown here, what it throws later is dropped.
Task<bool> AnsweredWithin(Task<> task, double seconds, Clock clock = Clock::Scaled);

template <class T> Task<> WithoutResult(Task<T> task) { co_await task; }
template <class T> Task<bool> AnsweredWithin(Task<T> task, double seconds, Clock clock = Clock::Scaled) {
  return AnsweredWithin(WithoutResult(task), seconds, clock);
}

// Waits for the task until the token is cancelled, and then throws Cancelled. The work goes on.
Task<> OrCancelled(Task<> task, CancelToken token);
