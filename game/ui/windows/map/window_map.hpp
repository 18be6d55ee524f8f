// The map of the open world. The window converts world positions to map positions and back, and moves the view; pins,
// zoom, tiles, fog and regions are other components of its object.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/map/map_frame.hpp"
#include "game/ui/windows/map/pins/map_indicator_widget.hpp"

class MapFog;
class MapPanels;
class MapPinBoard;
class MapRegionLayer;
class MapTiles;
class MapZoom;
class UiMask;
class UiRect;
class UiScroll;
class WorldMap;
struct Map;

class Window_Map : public KorvaneWindow, public IMap {
 public:
  static void ClearCache();  // forgets all pins and the drawn fog
  static void StartNewSession();
  static void NoticeVisited(Vec2Int cell);

  static Task<> OpenForTravel();  // with the filter for teleports
  // Selects this pin. All others are hidden, except those in `beside` and a few that no filter hides, like the hero's.
  static Task<> OpenAt(Ref<IMapIndicator> pin, std::vector<Ref<IMapIndicator>> beside = {});
  static Map& Saved();  // the current hero's

  // Before the window has been opened, only the filter of Pins() can be set.
  MapPinBoard& Pins() const { return *_pins; }  // filters and the selection
  MapPanels& Panels() const { return *_panels; }
  MapZoom& Zoom() const { return *_zoom; }
  MapTiles& Tiles() const { return *_tiles; }
  MapRegionLayer& Regions() const { return *_regions; }

  const WorldMap& World() const { return *_world; }
  bool HasWorld() const { return _hasWorld; }  // without an anchor in the world the map is empty
  const MapFrame& Frame() const { return _frame; }
  UiRect& Content() const { return *_content; }
  UiRect& Viewport() const;  // the visible part of the content
  UiScroll& Scroll() const;

  Vec3 WorldToLocal(Vec3 worldPosition) const override;
  Vec3 ScreenToWorld(Vec2 screenPoint, const Camera* camera = nullptr) const;

  // These tasks end when the view has moved there, or something else has stopped it.
  Task<> Recenter(Vec3 worldPosition, Vec2 viewportOffset = {});
  Task<> RecenterLeftOf(Vec3 worldPosition, float screenX);  // between the controls and a panel at `screenX`
  void StopMoving();

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;

 private:
  void LayOutFrame();
  void BindRecenterButtons();
  Task<> GoToPin(Ref<IMapIndicator> pin);
  Task<> HideLoadingAfter(std::vector<Task<>> work);

  Ptr<WorldMap> _world;
  Ref<MapPinBoard> _pins;
  Ref<MapPanels> _panels;
  Ref<MapZoom> _zoom;
  Ref<MapTiles> _tiles;
  Ref<MapFog> _fog;
  Ref<MapRegionLayer> _regions;

  Ref<UiMask> _mask;
  Ref<UiScroll> _scroll;
  Ref<UiRect> _content;
  Ref<SceneObject> _loading, _nowhereToGo;
  Ref<UiButton> _recenterPlayer, _recenterFountain, _recenterTeleport, _recenterGold;
  float _leftControlsWidth = 220;

  MapFrame _frame;
  bool _hasWorld = false;
};
