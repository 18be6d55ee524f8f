/*
 * Remembers one wanted path until the end of the Drawing phase, then reads the screen's pixels and
 * writes them there. A second request before that replaces the first.
 */
#include "engine/render/screenshot.hpp"

#include <optional>

#include "engine/camera/camera.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/platform/files.hpp"
#include "engine/render/picture_file.hpp"
#include "engine/render/render_port.hpp"

static std::optional<std::filesystem::path> wanted;
void Render::SaveScreenshot(std::filesystem::path file) { wanted = std::move(file); }
bool Render::IsScreenLookedAt() { return !ScreenIsForScreenshots || wanted; }

static void Save() {
  if (!wanted) return;
  // Cleared before the work starts, so that a picture that fails isn't tried again in each frame.
  auto file = *std::exchange(wanted, std::nullopt);
  Guarded([&] {
    int width = int(Screen::Size().X), height = int(Screen::Size().Y);
    auto pixels = Render::Port().Read(nullptr);
    for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;  // a screen is never see-through
    Files::WriteFlushed(file, Render::Png(width, height, pixels));
  });
}
static const FrameSystem save{Phase::Drawing, 999, &Save};  // after the canvases, before the frame is shown
