// Tells the first of several questions in one frame from the others.
#pragma once
#include <cstdint>

// Each question counts: `if (DamageTakenCounter.IsNotEmpty()) return;` reacts to one hit a frame.
class LateUpdateCounter {
 public:
  bool IsEmpty() { return ++_counter == 1; }
  bool IsNotEmpty() { return ++_counter > 1; }
  void Reset() { _counter = 0; }

 private:
  int _counter = 0;
};
