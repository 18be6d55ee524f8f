/*
 * Builds the map window and moves its view. At start-up it ties visited cells and session resets
 * to gameplay events, so the fog hears of them even while no window exists. OnCreated lays out the
 * frame on which the position conversions rest, starts the pins, tiles, zoom and fog, and hides
 * the loading sign when tiles, fog and pins are done. OpenForTravel and OpenAt set the filter
 * first, then the zoom, and then glide to a place. The glides all go through Recenter, which stops
 * the one before.
 */
#include "game/ui/windows/map/window_map.hpp"

#include "engine/core/start_up.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_mask.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/gestures/rect_transform_extension.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/map/drawing/world_map.hpp"
#include "game/ui/windows/map/layers/map_fog.hpp"
#include "game/ui/windows/map/layers/map_region_layer.hpp"
#include "game/ui/windows/map/layers/map_tiles.hpp"
#include "game/ui/windows/map/map_indicators_anchor.hpp"
#include "game/ui/windows/map/map_panels.hpp"
#include "game/ui/windows/map/pins/map_pin_board.hpp"
#include "game/ui/windows/map/zoom/map_zoom.hpp"
#include "game/world/props/dead_player_coins_interactable.hpp"
#include "game/world/travel/debug_teleport_point.hpp"
#include "game/world/travel/mini_teleport_interactable.hpp"
#include "game/world/travel/revive_fountain_point.hpp"

REGISTER_TYPE(Window_Map);
REGISTER_TYPE(MapIndicatorsAnchor);

// The hero may have raised MapCellVisited for his first cell before this, so that cell is noted here.
static void FollowTheHero(Player& hero) {
  hero.MapCellVisited.Add(&Window_Map::NoticeVisited);
  if (!Facade::InDungeon()) Window_Map::NoticeVisited(FogOfWarV3::WorldToCellPosition(hero.Tf().Position()));
}

START_UP(BeforeFirstScene, [] {
  Gameplay::VisitBegins.Add(&Window_Map::ClearCache);
  Gameplay::VisitBegins.Add(&Window_Map::StartNewSession);
  Gameplay::VisitBegins.Add([] { Assets::Load<WorldMap>("WorldMap").Result()->Regions(); });  // to open the map faster
  Gameplay::HeroSpawned.Add([](Gameplay&) { FollowTheHero(*Facade::Player); });
});

// The nearest ring that the hero can travel to, except the one at which he stands.
static Ref<DebugTeleportPoint> NearestOtherRing(Vec3 hero) {
  constexpr float AtTheRing = 5;
  Ref<DebugTeleportPoint> nearest;
  float least = std::numeric_limits<float>::max();
  // With active rings 3, 40 and 25 metres away, the first is skipped because he stands at it, 40
  // is taken, and 25 then replaces it. If no ring is left the result is null, and OpenForTravel
  // shows its hint instead of zooming.
  for (auto ring : DebugTeleportPoint::Instances()) {
    const float distance = Distance(ring->WorldPosition(), hero);
    if (!ring->IsActivated() || distance < AtTheRing || distance >= least) continue;
    nearest = ring;
    least = distance;
  }
  return nearest;
}

void Window_Map::ClearCache() {
  MapPins::Indicators.clear();
  MapFog::ClearCache();
}

void Window_Map::StartNewSession() { MapFog::StartNewSession(); }
void Window_Map::NoticeVisited(Vec2Int cell) { MapFog::NoticeVisited(cell); }
Map& Window_Map::Saved() { return Facade::Storage->CurrentCharacterStorage().Progress.Map; }

Task<> Window_Map::OpenForTravel() {
  const auto map = co_await WindowManager::OpenOrBringToFrontWindowAsync(WindowOf<Window_Map>);
  map->Pins().SetFilterIcons(MapIndicatorFlags::Teleport);
  const Vec3 hero = Facade::Player->Tf().Position();
  const auto ring = NearestOtherRing(hero);
  // The FilterChanged handler from OnCreated hides this hint, so the filter has to be set before
  // it.
  map->_nowhereToGo->SetActive(!ring);
  // ShowBoth changes the scale without stopping a glide, and a glide's target holds only for one
  // scale. So the zoom comes first and Recenter after it.
  if (ring) map->Zoom().ShowBoth(hero, ring->WorldPosition());
  map->Recenter(hero).Detach();
}

Task<> Window_Map::OpenAt(Ref<IMapIndicator> pin, std::vector<Ref<IMapIndicator>> beside) {
  const auto map = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Map>);
  // The window has been created but not opened, and until then only the filter of the pins may be
  // set. That is why the filter and its points come before Open(), and zoom, movement and
  // selection after it.
  map->Pins().SetFilterIcons(MapIndicatorFlags::ConcretePoints);
  map->Pins().AddConcretePoint(pin);
  for (auto& other : beside)
    if (other != pin) map->Pins().AddConcretePoint(other);
  map->Open();
  if (!pin) co_return;
  // Zooms out to show the hero too, as far as the zoom allows. Otherwise a distant pin would lie alone on blank
  // parchment.
  if (Facade::Player) map->Zoom().ShowBoth(Facade::Player->Tf().Position(), pin->WorldPosition());
  // If the Opening handler has already begun a glide to the hero, Recenter stops it, so the pin
  // wins.
  map->Recenter(pin->WorldPosition()).Detach();
  map->Pins().Select(pin);
}

void Window_Map::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("world", _world, Fill::Required);
  f("pinBoard", _pins, Fill::Self);
  f("panels", _panels, Fill::Self);
  f("zoom", _zoom, Fill::Self);
  f("tiles", _tiles, Fill::Self);
  f("fogOfWar", _fog, Fill::Self);
  f("regionLayer", _regions, Fill::Self);
  f("mask", _mask, Fill::Child);
  f("scroll", _scroll, Fill::Child);
  f("content", _content, Fill::Required);
  f("loading", _loading, Fill::Required);
  f("nowhereToGo", _nowhereToGo, Fill::Required);
  f("recenterPlayer", _recenterPlayer, Fill::Required);
  f("recenterFountain", _recenterFountain, Fill::Required);
  f("recenterTeleport", _recenterTeleport, Fill::Required);
  f("recenterGold", _recenterGold, Fill::Required);
  f("leftControlsWidth", _leftControlsWidth);
}

void Window_Map::OnCreated() {
  KorvaneWindow::OnCreated();
  // Comes first because WorldToLocal needs the frame, for instance for the hero's position further
  // down.
  LayOutFrame();
  // The task is kept so that the loading sign can wait for the pins as well.
  const Task<> spawning = _pins->SpawnIndicatorsAsync();
  _tiles->LayOut();
  _panels->Begin();
  Opening.Add(this, [this](WindowBase&) {
    _fog->TakeColourOfWindow();
    _tiles->RefreshRevealedFog();
    if (Facade::Player) Recenter(Facade::Player->Tf().Position()).Detach();
  });
  BindRecenterButtons();
  _pins->FilterChanged.Add(this, [this] { _nowhereToGo->SetActive(false); });  // the hint is only about travel
  _mask->SetEnabled(true);
  // Sets the saved scale on the content, and with it the tile levels and pin sizes. It stands
  // before the positioning below, which has to fit that scale.
  _zoom->Begin();
  if (Facade::Player)  // so that the first tiles are those round the hero
    _content->SetAnchoredPosition(
        RectTransformExtension::WayToMiddle(*_content, WorldToLocal(Facade::Player->Tf().Position())));

  _regions->InitializeFoundRegionsAsync().Detach();
  _fog->Begin();
  _tiles->RefreshRevealedFog();
  _tiles->RefreshTileLoading();
  HideLoadingAfter({_tiles->WhenLoaded(), _fog->RevealAllAreasAsync(), spawning}).Detach();
}

// Makes the content as large as the picture of the world. The anchor may lie anywhere in it.
void Window_Map::LayOutFrame() {
  const Ref<MapIndicatorsAnchor> anchor = MapIndicatorsAnchor::Instance;
  _hasWorld = bool(anchor);
  if (!anchor) Log::Error(this, "[Map] the world has no MapIndicatorsAnchor: the map stays empty");

  const Rect area = _world->Area(_tiles->CoarseTileMetres());
  _frame.PPU = _tiles->UnitsPerMetre();
  _frame.WorldAnchor = anchor ? anchor->Tf().Position() : Vec3::Zero;
  // The content's origin is the centre of the area, so the anchor is stored as its distance from
  // there. With an area from 0 to 1000 on both axes, an anchor at X 600, Z 450 and a PPU of 2,
  // this gives (200, -100). Without an anchor the world's origin takes its place.
  _frame.LocalAnchor = (Vec2{_frame.WorldAnchor.X, _frame.WorldAnchor.Z} - area.Center()) * _frame.PPU;
  _content->SetSize(area.Size() * _frame.PPU);
}

Task<> Window_Map::HideLoadingAfter(std::vector<Task<>> work) {
  co_await WhenAll(std::move(work));
  // The window may have been destroyed while the work was running.
  if (Alive()) _loading->SetActive(false);
}

UiRect& Window_Map::Viewport() const { return static_cast<UiRect&>(_mask->Tf()); }
UiScroll& Window_Map::Scroll() const { return *_scroll; }

Vec3 Window_Map::WorldToLocal(Vec3 worldPosition) const {
  const Vec2 local = _frame.WorldToLocal(worldPosition);
  return {local.X, local.Y, 0};
}

Vec3 Window_Map::ScreenToWorld(Vec2 screenPoint, const Camera* camera) const {
  // If the screen point has no counterpart on the content, the content's own origin is converted
  // instead.
  return _frame.LocalToWorld(_content->ScreenToLocal(screenPoint, camera).value_or(Vec2{}));
}

void Window_Map::StopMoving() {
  // Both the scroll and the tweens can move the content. If one were left running, it would pull
  // against the next movement.
  _scroll->Stop();
  Tweens::KillAll(_content.Get());
}

Task<> Window_Map::Recenter(Vec3 worldPosition, Vec2 viewportOffset) {
  StopMoving();
  return RectTransformExtension::GlideToMiddle(*_content, WorldToLocal(worldPosition), viewportOffset);
}

Task<> Window_Map::RecenterLeftOf(Vec3 worldPosition, float screenX) {
  const Rect view = Viewport().LocalRect();
  // The minimum keeps `left` within a viewport narrower than the controls, since std::clamp below
  // needs its lower bound not to exceed the upper one.
  const float left = std::min(view.Min.X + _leftControlsWidth, view.Max.X);
  const float edge = Viewport().ScreenToLocal({screenX, 0}, Canvas().ViewCamera()).value_or(view.Max).X;
  // Aims at the middle of the free strip, as an offset from the viewport's centre. In a view from
  // -500 to 500 with controls of 220, `left` is -280; a panel at 200 gives (-280 + 200) / 2 = -40,
  // so the place comes to rest 40 units left of the centre. A panel edge outside the strip is
  // clamped to it.
  return Recenter(worldPosition, {(left + std::clamp(edge, left, view.Max.X)) / 2 - view.Center().X, 0});
}

void Window_Map::BindRecenterButtons() {
  const auto& gold = DeadPlayerCoinsInteractable::Instances();
  auto ownFountain = [] {
    return ReviveFountainPoint::Find(Facade::Storage->CurrentCharacterStorage().Progress.ActiveFountain.Fountain);
  };
  // The three buttons are enabled or disabled once, by what exists now. The click handlers look up
  // their target again, as it may have changed while the window was open; GoToPin ignores a null
  // one.
  _recenterFountain->SetInteractable(bool(ownFountain()));
  _recenterTeleport->SetInteractable(bool(Facade::MiniTeleportInstance));
  _recenterGold->SetInteractable(!gold.empty());

  _recenterPlayer->Clicked.Add(this, [this] {
    if (Facade::Player) Recenter(Facade::Player->Tf().Position()).Detach();
  });
  _recenterFountain->Clicked.Add(this, [this, ownFountain] { GoToPin(ownFountain()).Detach(); });
  _recenterTeleport->Clicked.Add(this, [this] { GoToPin(Facade::MiniTeleportInstance).Detach(); });
  _recenterGold->Clicked.Add(this, [this, &gold] {
    if (!gold.empty() && gold.front()) GoToPin(gold.front()->Pin()).Detach();
  });
}

Task<> Window_Map::GoToPin(Ref<IMapIndicator> pin) {
  if (!pin) co_return;
  // This also ends when something else stops the glide, so the pin is then selected without being
  // in the middle.
  co_await Recenter(pin->WorldPosition());
  if (Alive()) _pins->Select(pin);
}

void Window_Map::InternalBack() {
  // Back first takes away the topmost panel. The window itself reacts only when HideTopmost
  // reports that it hid nothing.
  if (!_panels->HideTopmost()) KorvaneWindow::InternalBack();
}
