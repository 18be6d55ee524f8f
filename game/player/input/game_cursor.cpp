#include "game/player/input/game_cursor.hpp"

#include "engine/input/input.hpp"
#include "engine/input/mouse_cursor.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/services/facade.hpp"

bool GameCursor::CanChangeNow() {
  return CanChange(Facade::Host && Facade::Host->Device.IsPhone(), Input::LastUsed(DeviceKind::Mouse) != nullptr);
}

void GameCursor::Show(const Ptr<Texture>& texture) {
  if (!CanChangeNow()) return;
  if (!MouseCursor::IsVisible()) MouseCursor::SetVisible(true);
  if (MouseCursor::Image() != texture) MouseCursor::SetImage(texture);
}

void GameCursor::Hide() {
  if (CanChangeNow() && MouseCursor::IsVisible()) MouseCursor::SetVisible(false);
}
