// Samples in memory, and as WAV files.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct SoundWave {
  int Rate = 44100;              // samples a second and channel
  int Channels = 1;              // 1 or 2
  std::vector<int16_t> Samples;  // of both channels in turn

  double Length() const { return double(Samples.size()) / Channels / Rate; }  // in seconds

  // 16 bits, plain. Throws std::runtime_error for what is none, or of another kind.
  static SoundWave FromWav(std::string_view file);
  std::string ToWav() const;
};
