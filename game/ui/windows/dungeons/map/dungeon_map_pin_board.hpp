// What the dungeon's map marks: the hero's finds, the pins of the stage, and the hero himself.
#pragma once
#include <memory>

#include "engine/assets/asset_ref.hpp"
#include "game/dungeons/logic/map/map_markers.hpp"
#include "game/ui/windows/map/pins/map_indicator_widget.hpp"

class DungeonMapZoom;
class Window_DungeonMap;

struct MarkerIcons {
  Ptr<Sprite> ExitDoor, Key, Fragment, Relic, Shrine, Inscription, SecretRoom, PreExitDoor, BossDoor;

  Ptr<Sprite> Of(MapMarkerKind kind) const;
  static Color ColorOf(MapMarkerKind kind);
  void Describe(Fields& f);
};

class DungeonMapPinBoard : public Component {
 public:
  static constexpr float RememberedMarkerBrightness = 0.55f;

  Task<> SpawnIndicatorsAsync();  // the finds at once, then a few pins in each frame
  void Rescale();                 // pins keep their size on the screen at any zoom

  void Describe(Fields& f) override;

 private:
  void SpawnMarkers();
  void Spawn(Ref<IMapIndicator> pin);

  Ref<Window_DungeonMap> _map;
  Ref<DungeonMapZoom> _zoom;
  Ref<Transform> _indicatorsHolder, _indicatorsOverlayHolder;
  Ref<MapIndicator> _indicatorTemplate;
  MarkerIcons _markerIcons;

  struct Marker;
  std::vector<std::unique_ptr<Marker>> _markers;  // on the heap, since the widgets refer to them
  std::vector<Ref<MapIndicator>> _indicators;
};
