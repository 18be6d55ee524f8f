// The output of the sound system: in each frame it receives all voices that can be heard.
#pragma once
#include <cstdint>
#include <memory>
#include <span>

#include "engine/math/vector.hpp"

class SoundClip;

struct VoiceView {
  uint64_t Id;  // the same in each frame until the voice ends or jumps to another time; never reused
  int Priority;
  const SoundClip* Clip;
  double Time;  // in the clip, in seconds
  float Pitch, Gain;
  float Lowpass;  // in hertz
  bool Loops, Echoes;
  Vec3 Direction;  // from the listener, who looks along z; a length below 1 makes the sound wider
};

class SoundPort {
 public:
  virtual ~SoundPort() = default;
  virtual void Play(std::span<const VoiceView> voices) = 0;  // the most important first
};

namespace Sound {
void SetPort(std::unique_ptr<SoundPort> port);  // null (the initial state): no sound is played
}
