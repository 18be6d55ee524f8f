#include "engine/render/screenshot.hpp"

#include <optional>

#include "engine/camera/camera.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/platform/codec.hpp"
#include "engine/platform/files.hpp"
#include "engine/render/render_port.hpp"

static std::optional<std::filesystem::path> wanted;
void Render::SaveScreenshot(std::filesystem::path file) { wanted = std::move(file); }
bool Render::IsScreenLookedAt() { return !ScreenIsForScreenshots || wanted; }

static void Save() {
  if (!wanted) return;
  auto file = *std::exchange(wanted, std::nullopt);
  Guarded([&] {
    int width = int(Screen::Size().X), height = int(Screen::Size().Y);
    auto fromBelow = Render::Port().Read(nullptr);
    std::vector<uint8_t> pixels(fromBelow.size());
    const size_t row = size_t(width) * 4;
    for (size_t y = 0; y < size_t(height); ++y)
      std::copy_n(&fromBelow[(size_t(height) - 1 - y) * row], row, &pixels[y * row]);
    for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;  // a screen is never see-through
    Files::WriteFlushed(file, Codec::Png({width, height, pixels}));
  });
}
static const FrameSystem save{Phase::Drawing, 999, &Save};  // after the canvases, before the screen shows it
