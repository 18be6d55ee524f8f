// The system or a terminal asks the program to end: the window closes then, as by its button.
#pragma once
#include <csignal>

// While one lives, such a signal no longer kills the program. Who started it may have had it ignore some of them.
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
