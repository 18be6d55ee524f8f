// The picture of the world, in tiles that are painted when they come into view and the hero has been near them. There
// are detailed and coarse tiles, and one picture of the whole world for the view of the regions.
#pragma once
#include <optional>

#include "engine/scene/scene_object.hpp"
#include "game/save/schema/map/cell_set.hpp"

class AddressedAssetsImage;
class UiGroup;
class Window_Map;

class MapTiles : public Component {
 public:
  static constexpr double TileCheckInterval = 0.2, TileLevelFadeDuration = 0.5;
  static constexpr float TileLevelZoomHysteresis = 0.9f;

  float UnitsPerMetre() const { return float(_tileResolution) / _tileSize; }
  float CoarseTileMetres() const { return _tileSize * float(_midTileFactor); }

  void LayOut();  // places tiles over the whole content
  void RefreshRevealedFog();
  void RefreshTileLoading();
  void UpdateTileLevels();
  Task<> WhenLoaded();  // ends when the tiles that have been requested by now are painted
  std::string Report() const;

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Tile {
    Vec2 Centre;
    Ref<AddressedAssetsImage> Image;  // null while the tile isn't needed
  };
  struct Level {
    Ref<UiGroup> Holder;
    int Pixels = 256;  // along the side of a tile's picture
    int Factor = 1;    // how many detailed tiles are as long as a tile of this level
    std::vector<Tile> Tiles;
    std::optional<bool> IsShown;
  };

  void LayOut(Level& level) const;
  void RequestWanted(Level& level, std::optional<Vec2> nearestFirst);
  Ref<AddressedAssetsImage> Request(Transform& holder, const Rect& place, float pixelsPerMetre) const;
  void LetGoOfFarOnes(Level& level) const;
  bool IsInViewport(Vec2 centre, int factor, float marginInTiles) const;
  bool IsRevealed(Vec2 centre, int factor) const;
  static void FadeTileLevel(Level& level, bool visible);

  Ref<Window_Map> _map;
  Ref<AddressedAssetsImage> _tileTemplate;
  Level _full, _mid;
  Ref<UiGroup> _wholeMapAtlas;
  float _tileSize = 20;       // the side of a detailed tile, in metres
  int _tileResolution = 512;  // the same side in map units
  int _midTileFactor = 4;
  float _fullTilesMinZoom = 0.5f, _tileMarginInTiles = 1;
  float _wholePixelsPerMetre = 2;

  Ref<AddressedAssetsImage> _whole;
  std::vector<Tile*> _wantedTiles;
  CellSet _revealedCells;
  std::vector<RectInt> _revealedRects;
  double _lastTileCheckAt = -Infinity;
};
