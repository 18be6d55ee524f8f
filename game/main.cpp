#include <fmt/format.h>

#include "engine/app/game_run.hpp"
#include "engine/app/window.hpp"
#include "engine/camera/screen.hpp"
#include "engine/core/log.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/render/gl/gl_port.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/sound/openal/sound_card.hpp"
#include "game/app/startup/game_icon.hpp"
#include "game/app/startup/project_context.hpp"
#include "game/app/startup/save_points.hpp"
#include "game/core/json_file_storage.hpp"

namespace {
const Setting<std::string> FirstScene{"first-scene", "Boot", "the scene with which the game begins"};

std::unique_ptr<Window> OpenWindow(const CommandLine& options) {
  auto window = std::make_unique<Window>(WindowSettings{.Title = "The Olive and the Spear",
                                                        .Icon = GameIcon(64),
                                                        .Width = options.Width,
                                                        .Height = options.Height,
                                                        .Notch = options.Notch,
                                                        .FullScreen = !options.HasSize && options.Screenshot.empty(),
                                                        .OffScreen = !options.Screenshot.empty()});
  Render::SetPort(MakeGlPort(*window, options.Content / "shaders"));
  Render::ScreenIsForScreenshots = options.Headless;
  return window;
}

void LayOutWithoutWindow(const CommandLine& options) {
  const Vec2 size{float(options.Width), float(options.Height)};
  const float notch = std::min(float(options.Notch), size.X / 4);
  Screen::SetSize(size, {{notch, 0}, {size.X - notch, size.Y}});
}
}  // namespace

int main(int count, char** arguments) try {
  auto options = CommandLine::Parse(count, arguments);
  if (options.Help) {
    fmt::print("{}\nSettings:\n{}", CommandLine::HelpText(), PlatformSettings::Help());
    return 0;
  }
  if (!options.Log.empty()) Log::ToFile(options.Log);

  auto settings = PlatformSettings::Load(options.Content / "platform.json", count, arguments);
  if (!options.Data.empty()) settings.Set("data", options.Data.string());
  PlatformHost host(std::move(settings));

  std::unique_ptr<Window> window;
  Finally stopShowing{[] {
    Render::SetPort(nullptr);
    Sound::SetPort(nullptr);
  }};
  if (!options.Headless || !options.Screenshot.empty())
    window = OpenWindow(options);
  else
    LayOutWithoutWindow(options);
  if (!options.Headless || options.Sound) Sound::SetPort(SoundCard::Open());
  host.Device.Gpu = Render::Port().DeviceName();
  host.Device.GpuApi = Render::Port().ApiName();

  JsonFileStorage::WarmUpOnMainThread(host.Paths.Cache);
  const std::string firstScene = host.Settings[FirstScene];
  ProjectContext context(host, firstScene == "Boot" ? ProjectContext::Start::ByBoot : ProjectContext::Start::AtOnce);
  RunGame(options, firstScene, [&] { return !window || !window->WantsToClose(); });
  host.Prefs.Save();
  if (!SavePoints::HasSavedAll) throw std::runtime_error("The latest progress could not be saved.");
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
