// Makes a mask of the fog that is clear where the hero has been. It holds plain values only, for a worker.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/bounds.hpp"
#include "game/ui/windows/map/map_frame.hpp"

struct RevealFogJob {
  static constexpr float RevealWorldRadius = 2;
  static constexpr uint8_t Fogged = 255, Clear = 0;

  std::vector<RectInt> CellRects;
  std::vector<Vec2Int> CellPositions;
  MapFrame Frame;
  int FogTextureWidth = 0, FogTextureHeight = 0;
  Vec2 ContentRectSize;  // the area that the mask covers

  std::vector<uint8_t> Execute() const;  // a byte for each pixel, the lowest row first

 private:
  void RevealCell(Vec2Int cell, std::vector<uint8_t>& pixels) const;
};
