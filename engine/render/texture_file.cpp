// Reads pictures: PNG and JPEG.
#include <fmt/format.h>

#include <memory>
#include <stdexcept>

#include "engine/assets/assets.hpp"
#include "engine/core/log.hpp"
#include "engine/core/workers.hpp"
#include "engine/render/texture.hpp"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_JPEG
#define STBI_ONLY_PNG
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#pragma clang diagnostic pop

namespace {
struct Read {
  int Width, Height;
  std::vector<uint8_t> Pixels;
};

// Runs on a worker, so it touches no texture; failure is reported by an exception.
Read ReadPicture(const std::string& path) {
  // Puts the bottom row first, as Texture stores it. The setting belongs to the thread, so it is
  // made on whichever one reads.
  stbi_set_flip_vertically_on_load_thread(true);
  int width = 0, height = 0, channels = 0;
  // The 4 asks for four bytes a pixel whatever the file holds; `channels` only receives the file's
  // own count. The pointer frees stb's memory even if the copy below throws.
  std::unique_ptr<uint8_t, decltype(&stbi_image_free)> pixels(stbi_load(path.c_str(), &width, &height, &channels, 4),
                                                              &stbi_image_free);
  if (!pixels) throw std::runtime_error(fmt::format("{} is no picture: {}", path, stbi_failure_reason()));
  return {width, height, {pixels.get(), pixels.get() + size_t(width) * size_t(height) * 4}};
}
}  // namespace

Task<> Texture::LoadContent() {
  if (File.empty() || IsThere()) return {};
  return ReadFile();
}

Task<> Texture::ReadFile() {
  std::string path = co_await Assets::Bring(File);
  Read picture = co_await Workers::Run([path] { return ReadPicture(path); });
  // A width of 0 means that no size was known before. If the sizes differ, the file's wins.
  if (_width && (_width != picture.Width || _height != picture.Height))
    Log::Warning(this, "{} is {} x {} pixels, not {} x {}", File, picture.Width, picture.Height, _width, _height);
  Take(picture.Width, picture.Height, std::move(picture.Pixels));
}

void Texture::FreeContent() {
  // Pixels without a file couldn't be read back, so they are kept.
  if (!File.empty()) Free();
}

void Texture::Want() {
  // The exchange marks the texture as wanted, so calling this in every frame starts one read,
  // until GiveAway() or Free() resets the mark.
  if (File.empty() || std::exchange(_isWanted, true)) return;
  // Until the read is done, Pixels() is then empty instead of throwing.
  _isGivenAway = false;
  ReadFile().Detach();
}
