// The size of the agents that the mesh is made for, and its resolution. Lengths are in metres, unless the name says
// cells.
#pragma once
#include "engine/math/vector.hpp"

namespace NavGrid {
inline constexpr float TileSize = 24;
inline constexpr float Cell = 0.2f, CellHeight = 0.1f;
inline constexpr int RadiusCells = 2, HeightCells = 18, ClimbCells = 3;
inline constexpr float SteepestSlope = 45;  // in degrees
inline constexpr float Radius = RadiusCells * Cell, Climb = ClimbCells * CellHeight;
inline constexpr int MostTiles = 2048, MostPolygons = 2048;  // MostPolygons is for each tile
inline constexpr unsigned char LinkCost = 63;                // Detour's area id for links, which determines their cost

struct Square {
  int X = 0, Z = 0;
  friend constexpr auto operator<=>(Square, Square) = default;
};
inline Square At(Vec3 point) { return {FloorToInt(point.X / TileSize), FloorToInt(point.Z / TileSize)}; }
}  // namespace NavGrid
