/*
 * Waits until there is a player, then attaches the overlay to the player's transform and shows the
 * canvas one unit beyond the main camera's near plane.
 */
#include "game/ui/windows/dungeons/hud/dungeon_overlay.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonOverlay);

void DungeonOverlay::Describe(Fields& f) { f("canvas", _canvas, Fill::Self); }

Task<> DungeonOverlay::FollowHero() {
  co_await Wait::Until(this, [] { return bool(Facade::Player); });
  Tf().SetParent(&Facade::Player->Tf());
  _canvas->SetEnabled(true);
  const Ref<Camera> camera = Camera::Main();
  _canvas->ShowIn(camera, camera->NearPlane + 1);  // anything nearer than the near plane isn't drawn
}
