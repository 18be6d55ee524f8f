// Distinguishes the first call in a frame from later ones. Its owner must call Reset in every frame.
#pragma once
#include <cstdint>

// Both functions count their calls: after `if (DamageTakenCounter.IsNotEmpty()) return;` only one hit per frame is
// handled.
class LateUpdateCounter {
 public:
  bool IsEmpty() { return ++_counter == 1; }
  bool IsNotEmpty() { return ++_counter > 1; }
  void Reset() { _counter = 0; }

 private:
  int _counter = 0;
};
