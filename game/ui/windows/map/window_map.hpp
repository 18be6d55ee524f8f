// The map of the open world. It holds the frame of coordinates and moves the view; pins, zoom, tiles, fog and regions
// are components beside it.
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
  static void ClearCache();  // forgets all pins, and the fog as it was drawn
  static void StartNewSession();
  static void NoticeVisited(Vec2Int cell);

  static Task<> OpenForTravel();  // with the teleports alone
  // With this pin selected, and no others but those `beside` it.
  static Task<> OpenAt(Ref<IMapIndicator> pin, std::vector<Ref<IMapIndicator>> beside = {});
  static Map& Saved();  // of the hero who is played

  // All of these can be used before the window has been opened, and so before it has any pins.
  MapPinBoard& Pins() const { return *_pins; }  // filters and the selection
  MapPanels& Panels() const { return *_panels; }
  MapZoom& Zoom() const { return *_zoom; }
  MapTiles& Tiles() const { return *_tiles; }
  MapRegionLayer& Regions() const { return *_regions; }

  const WorldMap& World() const { return *_world; }
  bool HasWorld() const { return _hasWorld; }  // without an anchor in the world the map is empty
  const MapFrame& Frame() const { return _frame; }
  UiRect& Content() const { return *_content; }
  UiRect& Viewport() const;  // all that is seen of the content
  UiScroll& Scroll() const;

  Vec3 WorldToLocal(Vec3 worldPosition) const override;
  Vec3 ScreenToWorld(Vec2 screenPoint, const Camera* camera = nullptr) const;

  // They end when the view has moved there.
  Task<> Recenter(Vec3 worldPosition, Vec2 viewportOffset = {});
  Task<> RecenterLeftOf(Vec3 worldPosition, float screenX);  // between the controls and a panel that begins there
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
