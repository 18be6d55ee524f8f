/*
 * Asks the system bars for the window's size on Android, and elsewhere returns the size as first
 * constructed.
 */
#include "game/app/settings/game_window.hpp"

#include "engine/platform/platform_host.hpp"
#include "game/services/facade.hpp"

Vec2Int GameWindow::Size() {
  SystemBarsClient::PixelSize size;
  if (Facade::Host->Device.Kind == PlatformKind::Android)
    Guarded([&] { size = Facade::Host->SystemBars->WindowSize(); });
  return {size.Width, size.Height};
}
