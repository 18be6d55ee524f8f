// Times the work of the graphics card.
#pragma once
#include <array>

#include "engine/render/gl/gl.hpp"

// The graphics card is some frames behind. Each result is fetched once it is available, so that nothing waits for it.
class GlTimer {
 public:
  void Begin();
  void End();
  double Milliseconds() const { return _milliseconds; }  // of the last frame with a result; 0 if it can't be measured

 private:
  std::array<GlQuery, 4> _queries;
  size_t _begun = 0, _read = 0;  // how many queries
  bool _isRunning = false;
  double _milliseconds = 0;
};
