#include "game/ui/windows/map/layers/reveal_fog_job.hpp"

#include "game/save/schema/map/fog_of_war.hpp"

std::vector<uint8_t> RevealFogJob::Execute() const {
  std::vector<uint8_t> pixels(size_t(FogTextureWidth * FogTextureHeight), Fogged);
  for (Vec2Int cell : CellPositions) RevealCell(cell, pixels);
  for (const RectInt& rect : CellRects)
    for (int y = std::min(rect.Min.Y, rect.Max.Y); y < std::max(rect.Min.Y, rect.Max.Y); ++y)
      for (int x = std::min(rect.Min.X, rect.Max.X); x < std::max(rect.Min.X, rect.Max.X); ++x)
        RevealCell({x, y}, pixels);
  return pixels;
}

// Clears three by three pixels, a little to the north-west of the cell.
void RevealFogJob::RevealCell(Vec2Int cell, std::vector<uint8_t>& pixels) const {
  constexpr Vec3 Shift = Vec3{-1, 0, 1} * (RevealWorldRadius / std::numbers::sqrt2_v<float>);
  const Vec2 local = Frame.WorldToLocal(FogOfWarV3::CellToWorldPosition(cell) + Shift);
  const Vec2 share = (ContentRectSize / 2 + local) / ContentRectSize;
  const int column = int(std::clamp(share.X, -1.f, 2.f) * float(FogTextureWidth));
  const int row = int(std::clamp(share.Y, -1.f, 2.f) * float(FogTextureHeight));

  const int reach = std::min(FloorToInt(RevealWorldRadius * Frame.PPU), 1);
  for (int y = row - reach; y <= row + reach; ++y)
    for (int x = column - reach; x <= column + reach; ++x)
      pixels[size_t(std::clamp(y, 0, FogTextureHeight - 1) * FogTextureWidth + std::clamp(x, 0, FogTextureWidth - 1))] =
          Clear;
}
