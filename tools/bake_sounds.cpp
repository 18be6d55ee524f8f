// Writes sounds as WAV files, to listen to recipes without the game: bake_sounds CONTENT_FOLDER INTO [part of a name]
#include <fmt/format.h>

#include <chrono>

#include "engine/assets/assets.hpp"
#include "engine/core/log.hpp"
#include "engine/core/workers.hpp"
#include "engine/platform/files.hpp"
#include "engine/sound/sound_clip.hpp"

static void Bake(const SoundClip& clip, const std::filesystem::path& folder) {
  auto start = std::chrono::steady_clock::now();
  auto baking = clip.Load();
  Workers::Finish();
  FrameLoop::Step();  // in case a load waits for the next frame; at present none does
  Workers::Finish();
  const SoundWave wave = baking.Result();
  const double took = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
  double power = 0;
  for (int16_t sample : wave.Samples) power += double(sample) * sample;
  const double mean = 20 * std::log10(std::sqrt(power / double(wave.Samples.size())) / 32768 + 1e-6);
  Files::WriteFlushed(folder / (clip.AssetName() + ".wav"), wave.ToWav());
  fmt::print("{:<28} {:6.2f} s  {:6.1f} dB  made in {:.0f} ms\n", clip.AssetName(), wave.Length(), mean, took);
}

int main(int count, char** arguments) try {
  if (count < 3 || count > 4) {
    fmt::print(stderr, "usage: bake_sounds CONTENT_FOLDER INTO [part of a name]\n");
    return 2;
  }
  Log::SetLevel(LogLevel::Errors);
  for (auto& problem : Assets::Open(arguments[1])) fmt::print(stderr, "{}\n", problem);
  std::filesystem::create_directories(arguments[2]);
  for (auto& entry : Assets::All())
    if (auto clip = entry->Object.As<SoundClip>(); clip && (count < 4 || entry->Name.contains(arguments[3])))
      Bake(*clip, arguments[2]);
  Assets::DropAll();
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
