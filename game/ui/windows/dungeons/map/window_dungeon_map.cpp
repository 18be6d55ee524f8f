/*
 * Ties the parts of the map window together: it starts the picture and the pins, sizes the
 * scrolled content to the picture, and moves that content to bring a world position to the middle.
 * Loading starts on creation and runs detached, so the window can open before it ends. The view is
 * therefore centred on opening and again after loading. Zoom changes are passed on to the pins.
 */
#include "game/ui/windows/dungeons/map/window_dungeon_map.hpp"

#include "engine/core/start_up.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_mask.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/gestures/rect_transform_extension.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_picture.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_pin_board.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_zoom.hpp"
#include "game/world/markers/dungeon_map_pins.hpp"

REGISTER_TYPE(Window_DungeonMap);

// A new Gameplay is created for each stage and for the open world, so the cached map is out of date.
START_UP(BeforeFirstScene, [] { Gameplay::Created.Add([](Gameplay&) { Window_DungeonMap::ClearCache(); }); });

void Window_DungeonMap::ClearCache() {
  DungeonMapPins::Indicators.clear();
  DungeonMapPicture::ClearCache();
}

void Window_DungeonMap::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("picture", _picture, Fill::Self);
  f("pins", _pins, Fill::Self);
  f("zoomControl", _zoom, Fill::Self);
  f("mask", _mask, Fill::Child);
  f("scroll", _scroll, Fill::Child);
  f("content", _content, Fill::Required);
  f("loading", _loading, Fill::Required);
  f("recenterPlayer", _recenterPlayer, Fill::Required);
}

void Window_DungeonMap::OnCreated() {
  KorvaneWindow::OnCreated();
  Opening.Add(this, [this](WindowBase&) {
    _picture->TakeBackground(*Find<UiRawImage>());
    RecenterAtStart();
  });
  _recenterPlayer->Clicked.Add(this, [this] {
    if (Facade::Player) Recenter(Facade::Player->Tf().Position()).Detach();
  });
  _mask->SetEnabled(true);
  _zoom->ZoomChanged.Add(this, [this] { _pins->Rescale(); });
  _zoom->Begin();
  Load().Detach();
}

Task<> Window_DungeonMap::Load() {
  // Started without waiting, so that the content gets its size while the picture is still being
  // rendered.
  const Task<> rendering = _picture->RenderMap();
  if (const Vec2 size = _picture->Size(); size.X > 0) _content->SetSize(size);  // RenderMap sets Size before it waits
  co_await rendering;
  co_await _pins->SpawnIndicatorsAsync();
  _loading->SetActive(false);
  RecenterAtStart();
}

UiRect& Window_DungeonMap::Viewport() const { return static_cast<UiRect&>(_mask->Tf()); }

// Positions count from the picture's centre, and height is dropped. With the centre at (10, 0,
// 20), the world position (13, 5, 18) becomes (3, -2) times UnitsPerMetre.
Vec3 Window_DungeonMap::WorldToLocal(Vec3 worldPosition) const {
  const Vec3 local = (worldPosition - _picture->Centre()) * DungeonMapPicture::UnitsPerMetre;
  return {local.X, local.Z, 0};
}

// Both the scroll's own movement and a running glide change the content's position, so both must
// end before something else moves it.
void Window_DungeonMap::StopMoving() {
  _scroll->Stop();
  Tweens::KillAll(_content.Get());
}

// This isn't a coroutine itself: the old movement stops during the call, even if the returned task
// is detached.
Task<> Window_DungeonMap::Recenter(Vec3 worldPosition) {
  StopMoving();
  return RectTransformExtension::GlideToMiddle(*_content, WorldToLocal(worldPosition));
}

// Moves at once, for a map that is already loaded, and keeps the position, which RecenterAtStart
// prefers to the hero's.
void Window_DungeonMap::RecenterWhenLoaded(Vec3 recenterAt) {
  _recenterAt = recenterAt;
  Recenter(recenterAt).Detach();
}

void Window_DungeonMap::RecenterAtStart() {
  if (_recenterAt)
    Recenter(*_recenterAt).Detach();
  else if (Facade::Player)
    Recenter(Facade::Player->Tf().Position()).Detach();
}
