/*
 * Puts a copy of the region template on the map for each region of the world, and shows those the
 * hero has found. Regions not yet found start invisible and are then tested against the explored
 * ground; a hit is recorded in the save and faded in. Names are looked up through the same copies,
 * so a place has no name until its region has been added. The work is spread over frames to keep
 * the window responsive.
 */
#include "game/ui/windows/map/layers/map_region_layer.hpp"

#include "game/save/schema/map/map.hpp"
#include "game/ui/kit/graphics/ui_freeform_polygon.hpp"
#include "game/ui/windows/map/layers/fade.hpp"
#include "game/ui/windows/map/layers/ui_map_region.hpp"
#include "game/ui/windows/map/window_map.hpp"

REGISTER_TYPE(MapRegionLayer);

void MapRegionLayer::Describe(Fields& f) {
  f("map", _map, Fill::Self);
  f("regionsCanvasGroup", _regionsCanvasGroup, Fill::Required);
  f("regionTemplate", _regionTemplate, Fill::Required);
}

Task<> MapRegionLayer::InitializeFoundRegionsAsync() {
  constexpr double FadeSeconds = 0.5;
  constexpr size_t RegionsPerFrame = 2;
  if (!_map->HasWorld()) co_return;
  const Ptr<Map> saved = &Window_Map::Saved();
  std::vector<Ref<UIMapRegion>> pending;
  for (const WorldRegion& described : _map->World().Regions()) {
    // Waits before the regions 0, 2, 4 and so on, since the count is taken before the push.
    if (_regions.size() % RegionsPerFrame == 0) co_await Wait::NextFrame(this);  // the first frame has enough to do
    UIMapRegion& region = Clone(*_regionTemplate, Place::Under(*_regionsCanvasGroup));
    region.Present(described, _map->Frame());
    _regions.push_back(&region);
    const bool isFound = saved->MapRegions[region.Guid()].IsFound;
    region.CanvasGroup().SetAlpha(isFound ? 1 : 0);
    if (!isFound) pending.push_back(&region);
  }

  const std::vector<Vec2Int> cells = saved->FogOfWarV3.AllUncompressedPositions().Cells();
  for (auto region : pending) {
    if (TouchesExploredGround(*region, cells)) {
      saved->MapRegions[region->Guid()].IsFound = true;
      FadeLayer(region->CanvasGroup(), true, FadeSeconds);
    }
    // One region is tested per frame, as each test may go through all explored cells.
    co_await Wait::NextFrame(this);
  }
}

bool MapRegionLayer::TouchesExploredGround(const UIMapRegion& region, std::span<const Vec2Int> cells) const {
  const UIFreeformPolygon& polygon = region.Polygon();
  const auto inPolygon = [&](Vec2Int cell, float shift) {
    const Vec3 world = FogOfWarV3::CellToWorldPosition(cell) + Vec3{shift, 0, shift};
    return region.ToPolygon(_map->Frame().WorldToLocal(world));
  };
  const Rect around = polygon.Area().LocalRect();
  // The cheap test against the bounding rectangle spares most cells the test against the polygon.
  for (Vec2Int cell : cells)
    if (const Vec2 point = inPolygon(cell, 0); around.Contains(point) && polygon.IsPointInsidePolygon(point))
      return true;

  constexpr float HalfACell = FogOfWarV3::CellSize / 2;
  return std::ranges::any_of(Window_Map::Saved().FogOfWarV3.AllRects(), [&](const RectInt& rect) {
    // Half a cell is added on each side, so a rectangle whose Min and Max are the same cell is one
    // cell wide instead of empty.
    return polygon.IsRectIntersectingPolygon({inPolygon(rect.Min, -HalfACell), inPolygon(rect.Max, HalfACell)});
  });
}

std::optional<LocString> MapRegionLayer::FoundRegionNameAt(Vec3 worldPosition) const {
  const Vec2 onMap = _map->Frame().WorldToLocal(worldPosition);
  Ref<UIMapRegion> smallest;
  float least = Infinity;
  for (auto region : _regions) {
    const Vec2 size = region->Polygon().Area().Size();
    // Places may lie within larger regions, so the smallest polygon around the point wins; of
    // equal ones, the first.
    if (size.X * size.Y >= least || !region->Polygon().IsPointInsidePolygon(region->ToPolygon(onMap))) continue;
    least = size.X * size.Y;
    smallest = region;
  }
  const MapRegion* record = smallest ? Window_Map::Saved().MapRegions.TryGetItem(smallest->Guid().ToString()) : nullptr;
  // Only the smallest region counts: if it is not found yet, there is no name, even when a found
  // region surrounds it.
  return record && record->IsFound ? std::optional(smallest->Name()) : std::nullopt;
}
