// The samples of a sound in memory; reads and writes WAV files.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct SoundWave {
  int Rate = 44100;              // samples per second in each channel
  int Channels = 1;              // 1 or 2
  std::vector<int16_t> Samples;  // two channels are interleaved

  double Length() const { return double(Samples.size()) / Channels / Rate; }  // in seconds

  // Reads uncompressed files of 16 bits with one or two channels. Throws std::runtime_error for anything else.
  static SoundWave FromWav(std::string_view file);
  std::string ToWav() const;
};
