// Times the work of the graphics card.
#pragma once
#include <array>

#include "engine/render/gl/gl.hpp"

// The card is some frames behind, so each answer is fetched when it is there, and nobody waits for it.
class GlTimer {
 public:
  void Begin();
  void End();
  double Milliseconds() const { return _milliseconds; }  // of the last frame that is known; 0 if the driver can't tell

 private:
  std::array<GlQuery, 4> _queries;
  size_t _begun = 0, _read = 0;  // how many
  bool _isRunning = false;
  double _milliseconds = 0;
};
