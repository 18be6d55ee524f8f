// Signals by which the system or a terminal asks the program to end: the window then closes as if its close button were
// pressed.
#pragma once
#include <csignal>

// While an EndSignals lives, these signals don't kill the program. Those that were already ignored stay ignored.
class EndSignals {
 public:
  EndSignals();
  ~EndSignals();
  EndSignals(const EndSignals&) = delete;
  static bool HaveCome() { return _come; }

 private:
  struct Signal {
    int Number;
    void (*Before)(int) = nullptr;
  };
  Signal _signals[3]{{SIGTERM}, {SIGINT}, {SIGHUP}};
  static inline volatile std::sig_atomic_t _come = 0;
};
