// Where sounds leave the simulation: each frame tells all that is to be heard.
#pragma once
#include <cstdint>
#include <memory>
#include <span>

#include "engine/math/vector.hpp"

class SoundClip;

struct VoiceView {
  uint64_t Id;  // the same in each frame, never used again for another
  int Priority;
  const SoundClip* Clip;
  double Time;  // in the clip, in seconds
  float Pitch, Gain;
  float Lowpass;  // in hertz
  bool Loops, Echoes;
  Vec3 Direction;  // from the listener, who looks along z; the shorter it is, the wider the sound
};

class SoundPort {
 public:
  virtual ~SoundPort() = default;
  virtual void Play(std::span<const VoiceView> voices) = 0;  // the most important first
};

namespace Sound {
void SetPort(std::unique_ptr<SoundPort> port);  // none where nobody hears, which is so at first
}
