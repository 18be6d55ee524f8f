#include "engine/sound/sound_wave.hpp"

#include <cstring>
#include <stdexcept>

static_assert(std::endian::native == std::endian::little, "the files are little-endian");

namespace {
struct Format {
  uint16_t Kind = 1, Channels = 1;
  uint32_t Rate = 0, BytesPerSecond = 0;
  uint16_t BytesPerMoment = 0, Bits = 16;
};
constexpr size_t HeaderSize = 12, ChunkHeader = 8;

template <class T> T At(std::string_view file, size_t place) {
  T value;
  std::memcpy(&value, file.data() + place, sizeof value);
  return value;
}
}  // namespace

SoundWave SoundWave::FromWav(std::string_view file) {
  if (file.size() < HeaderSize || !file.starts_with("RIFF") || file.substr(8, 4) != "WAVE")
    throw std::runtime_error("no WAV file");
  SoundWave wave;
  bool isKnown = false;
  for (size_t place = HeaderSize; place + ChunkHeader <= file.size();) {
    std::string_view name = file.substr(place, 4);
    size_t size = At<uint32_t>(file, place + 4);
    place += ChunkHeader;
    size = std::min(size, file.size() - place);
    if (name == "fmt " && size >= sizeof(Format)) {
      auto format = At<Format>(file, place);
      if (format.Kind != 1 || format.Bits != 16 || format.Channels < 1 || format.Channels > 2 || format.Rate == 0 ||
          format.Rate > 192000)
        throw std::runtime_error("a WAV file that isn't plain, with 16 bits and one or two channels");
      wave.Rate = int(format.Rate);
      wave.Channels = format.Channels;
      isKnown = true;
    } else if (name == "data" && isKnown) {
      wave.Samples.resize(size / 2 / size_t(wave.Channels) * size_t(wave.Channels));
      std::memcpy(wave.Samples.data(), file.data() + place, wave.Samples.size() * 2);
      return wave;
    }
    place += size + size % 2;
  }
  throw std::runtime_error("a WAV file without samples");
}

std::string SoundWave::ToWav() const {
  const auto bytes = uint32_t(Samples.size() * 2);
  const auto moment = uint16_t(Channels * 2);
  Format format{1, uint16_t(Channels), uint32_t(Rate), uint32_t(Rate) * moment, moment, 16};
  std::string file;
  auto add = [&](const void* data, size_t size) { file.append(static_cast<const char*>(data), size); };
  auto chunk = [&](const char* name, uint32_t size) {
    add(name, 4);
    add(&size, 4);
  };
  chunk("RIFF", 4 + ChunkHeader + sizeof format + ChunkHeader + bytes);
  add("WAVE", 4);
  chunk("fmt ", sizeof format);
  add(&format, sizeof format);
  chunk("data", bytes);
  add(Samples.data(), bytes);
  return file;
}
