// Entities, references, routines and events belong to the thread that started the program. Other threads post to it.
#pragma once
#include <functional>

namespace Detail {
inline constinit thread_local bool IsMainThread = false;
inline const bool MainThreadIsMarked = (IsMainThread = true);
}  // namespace Detail

inline bool OnMainThread() { return Detail::IsMainThread; }

class MainThreadQueue {
 public:
  // From any thread, at any time. Actions run in their order at the start of the next frame; what one throws is
  // logged and the next one runs.
  static void Post(std::move_only_function<void()> action);

  // Runs all posted actions, and those that they post themselves.
  static void Drain();
};
