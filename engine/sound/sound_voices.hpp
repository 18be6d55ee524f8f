// A list of all playing sources: advances their playback, and collects the voices that can be heard.
#pragma once
#include <vector>

#include "engine/sound/sound_port.hpp"

class SoundSource;

class SoundVoices {
 public:
  static void Add(SoundSource& source);
  static void Remove(SoundSource& source);

  static void Advance(double seconds);
  static const std::vector<VoiceView>& Collect();
};
