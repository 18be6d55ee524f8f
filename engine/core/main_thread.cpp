/*
 * Keeps actions from all threads in one locked list, which Drain empties as a frame system of the
 * Posted phase.
 */
#include "engine/core/main_thread.hpp"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/frame_loop.hpp"
#include "engine/core/guarded.hpp"

namespace {
struct Posted {
  std::mutex Lock;
  std::vector<std::move_only_function<void()>> Actions;
};
Posted& Queued() {
  static auto& posted = *new Posted;
  return posted;
}
const FrameSystem drain{Phase::Posted, 0, &MainThreadQueue::Drain};
}  // namespace

void MainThreadQueue::Post(std::move_only_function<void()> action) {
  std::lock_guard guard(Queued().Lock);
  Queued().Actions.push_back(std::move(action));
}

void MainThreadQueue::Drain() {
  // Repeats until the list is found empty, so an action that posts itself again every time would
  // keep the frame from going on.
  for (;;) {
    std::vector<std::move_only_function<void()>> actions;  // run unlocked: others may post meanwhile
    {
      std::lock_guard guard(Queued().Lock);
      actions.swap(Queued().Actions);
    }
    if (actions.empty()) return;
    for (auto& action : actions) Guarded([&] { action(); });
  }
}
