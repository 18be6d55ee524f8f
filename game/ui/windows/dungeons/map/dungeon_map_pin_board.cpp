/*
 * Turns three sources into widgets on the map: remembered finds, the stage's visible pins and the
 * player. Finds are wrapped in Marker objects, so that all of them pass through Spawn, which picks
 * a holder, clones the template and sets the scale. Rescale later goes over the same widgets when
 * the zoom has changed. Neither list is emptied here, so SpawnIndicatorsAsync should run once for
 * a board.
 */
#include "game/ui/windows/dungeons/map/dungeon_map_pin_board.hpp"

#include "engine/render/sprite.hpp"
#include "game/dungeons/map/dungeon_map_memory.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_zoom.hpp"
#include "game/ui/windows/dungeons/map/window_dungeon_map.hpp"
#include "game/world/markers/dungeon_map_pins.hpp"

REGISTER_TYPE(DungeonMapPinBoard);

// Gives a find the interface of a live pin. It holds its own position, icon and tint, so it
// doesn't depend on the object that was found.
struct DungeonMapPinBoard::Marker : Entity, IMapIndicator {
  Vec3 Position;
  Ptr<Sprite> Icon;
  ::Color Tint;

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::AlwaysVisible; }
  Task<Ptr<Sprite>> IconProvider() override { co_return Icon; }
  Vec3 WorldPosition() const override { return Position; }
  ::Color Color() const override { return Tint; }
  bool IsOverlay() const override { return true; }
};

Ptr<Sprite> MarkerIcons::Of(MapMarkerKind kind) const {
  switch (kind) {
    case MapMarkerKind::ExitDoor: return ExitDoor;
    case MapMarkerKind::Key: return Key;
    case MapMarkerKind::Fragment: return Fragment;
    case MapMarkerKind::Relic: return Relic;
    case MapMarkerKind::Shrine: return Shrine;
    case MapMarkerKind::Inscription: return Inscription;
    case MapMarkerKind::SecretRoom: return SecretRoom;
    case MapMarkerKind::PreExitDoor: return PreExitDoor;
    case MapMarkerKind::BossDoor: return BossDoor;
  }
  // Reached only by a value outside the cases above. SpawnMarkers skips a find without an icon,
  // whether its kind is unknown or its sprite isn't set.
  return nullptr;
}

Color MarkerIcons::ColorOf(MapMarkerKind kind) {
  switch (kind) {
    case MapMarkerKind::Key:
    case MapMarkerKind::Relic: return {1, 0.85f, 0.2f};
    case MapMarkerKind::Fragment: return {0.55f, 0.85f, 1};
    case MapMarkerKind::Shrine: return {1, 0.55f, 0.2f};
    case MapMarkerKind::Inscription: return {0.3f, 0.9f, 0.85f};
    case MapMarkerKind::SecretRoom: return {0.8f, 0.65f, 1};
    // The three kinds of door stay white.
    default: return {1, 1, 1};
  }
}

void MarkerIcons::Describe(Fields& f) {
  f("exitDoor", ExitDoor);
  f("key", Key);
  f("fragment", Fragment);
  f("relic", Relic);
  f("shrine", Shrine);
  f("inscription", Inscription);
  f("secretRoom", SecretRoom);
  f("preExitDoor", PreExitDoor);
  f("bossDoor", BossDoor);
}

void DungeonMapPinBoard::Describe(Fields& f) {
  f("map", _map, Fill::Self);
  f("zoom", _zoom, Fill::Self);
  f("indicatorsHolder", _indicatorsHolder, Fill::Required);
  f("indicatorsOverlayHolder", _indicatorsOverlayHolder, Fill::Required);
  f("indicatorTemplate", _indicatorTemplate, Fill::Required);
  f("markerIcons", _markerIcons);
}

Task<> DungeonMapPinBoard::SpawnIndicatorsAsync() {
  constexpr int PinsPerFrame = 4;
  SpawnMarkers();

  // The pins are collected before the first wait, because the shared list may change between
  // frames.
  std::vector<Ref<IMapIndicator>> pins;
  for (const auto& pin : DungeonMapPins::Indicators)
    if (pin && pin->IsVisible()) pins.push_back(pin);
  // The hero comes last. With 9 pins there are 10 widgets, spawned as 4, 4 and 2 over three
  // frames.
  if (Facade::Player) pins.emplace_back(Facade::Player);

  int spawned = 0;
  for (const auto& pin : pins) {
    if (!pin) continue;  // its room has been unloaded meanwhile
    Spawn(pin);
    if (++spawned % PinsPerFrame == 0) co_await Wait::NextFrame(this);
  }
}

void DungeonMapPinBoard::SpawnMarkers() {
  for (const auto& view : DungeonMapMemory::Collect()) {
    const Ptr<Sprite> icon = _markerIcons.Of(view.Kind);
    if (!icon) continue;
    const float brightness = view.Look == MapMarkerLook::Remembered ? RememberedMarkerBrightness : 1;
    auto& marker = *_markers.emplace_back(std::make_unique<Marker>());
    marker.Position = view.Position;
    marker.Icon = icon;
    // A remembered key gets 0.55 times its colour, so its red falls from 1 to 0.55. The alpha is
    // set afterwards, so a dimmed marker stays opaque.
    marker.Tint = (MarkerIcons::ColorOf(view.Kind) * brightness).WithAlpha(1);
    Spawn(&marker);
  }
}

void DungeonMapPinBoard::Spawn(Ref<IMapIndicator> pin) {
  Transform& holder = pin->IsOverlay() ? *_indicatorsOverlayHolder : *_indicatorsHolder;
  MapIndicator& widget = Clone(*_indicatorTemplate, Place::Under(holder));
  widget.Present(pin, _map);
  widget.LetClicksThrough();
  // Cancels the zoom: at a zoom of 2 the widget has a scale of 0.5. Pins spawned in later frames
  // read the zoom of that moment, so a change between two frames doesn't leave them at the wrong
  // size.
  widget.SetScale(1 / _zoom->Value());
  _indicators.emplace_back(&widget);
}

void DungeonMapPinBoard::Rescale() {
  // Widgets can be destroyed before the board, so each reference is checked.
  for (const auto& widget : _indicators)
    if (widget) widget->SetScale(1 / _zoom->Value());
}
