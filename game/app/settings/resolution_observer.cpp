#include "game/app/settings/resolution_observer.hpp"

#include "engine/camera/screen.hpp"
#include "engine/camera/screen_density.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/app/settings/game_window.hpp"
#include "game/save/schema/settings/settings.hpp"

// For automated play that takes screenshots: otherwise the player's resolution setting would shrink the picture, and
// positions in pixels would differ from those of a run without a window.
static const Setting<bool> WholePicture{"whole-picture", "false", "the picture has all pixels of its window"};

static Vec2Int DisplaySize() { return {int(Screen::Size().X), int(Screen::Size().Y)}; }

ResolutionObserver::ResolutionObserver(const Entity* whole, Settings& settings, PlatformHost& host)
    : Entity(whole), _settings(&settings), _host(host) {
  settings.ResolutionScaleV2.ValueChanged.Add(this, [this](auto&) { UpdateResolution().Detach(); });
  (host.Device.IsPhone() ? WatchNativeScreenSize() : SetUpResolution()).Detach();
}

Task<> ResolutionObserver::SetUpResolution() {
  if (_settings->DefaultResolutionV2->Initialized) co_return;
  _settings->DefaultResolutionV2 = SerializedResolution(DisplaySize().X, DisplaySize().Y);
  co_await Wait::Seconds(3, this);
  co_await UpdateResolution();
}

Task<> ResolutionObserver::WatchNativeScreenSize() {
  co_await Wait::Seconds(3, this, Clock::Real);
  for (std::optional<Vec2Int> applied;; co_await Wait::Seconds(1, this, Clock::Real)) {
    const Vec2Int size = NativeScreenSize();
    if (std::exchange(applied, size) != size) UpdateResolution().Detach();
  }
}

Vec2Int ResolutionObserver::NativeScreenSize() const {
  if (!_host.Device.IsPhone()) {
    const SerializedResolution stored = _settings->DefaultResolutionV2;
    return stored.Initialized ? Vec2Int{stored.Width, stored.Height} : DisplaySize();  // a loaded save may have no size
  }
  if (const Vec2Int window = GameWindow::Size(); window.X >= 1 && window.Y >= 1) return window;
  const Vec2Int display = DisplaySize();
  return {std::max(display.X, display.Y), std::min(display.X, display.Y)};
}

Task<> ResolutionObserver::UpdateResolution() {
  if (std::exchange(_resolutionUpdateDelay, 1) > 0) co_return;  // the call that is already waiting now waits longer
  while (_resolutionUpdateDelay > 0) {
    co_await Wait::NextFrame(this);
    _resolutionUpdateDelay -= Time::Delta(Clock::Unscaled);
  }
  const Vec2Int native = NativeScreenSize();
  const float scale = _settings->ResolutionScaleV2;
  // Relative to the window, which can be dragged to any size.
  Screen::PictureScale = _host.Settings[WholePicture] ? 1 : std::clamp(scale, 0.2f, 1.f);
  const Vec2Int wanted{RoundToInt(scale * float(native.X)), RoundToInt(scale * float(native.Y))};
  if (wanted == Screen::Resolution()) co_return;
  Screen::SetResolution(wanted);
  _host.SystemBars->Hide();
}
