/*
 * Keeps plant positions in a map of square cells, so that a search visits only the cells around a
 * point. A plant adds its position when enabled and takes the same one out when disabled. The map
 * and its count are shared, and must change together.
 */
#include "game/world/plants/tall_grass_plant.hpp"

#include <map>

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(TallGrassPlant);

namespace {
std::map<std::pair<int, int>, std::vector<Vec3>> plantCells;
int plantCount = 0;
}  // namespace

START_UP(ResetStatics, [] {
  plantCells.clear();
  plantCount = 0;
});

int TallGrassPlant::Count() { return plantCount; }

Vec2Int TallGrassPlant::CellOf(Vec3 position) {
  // Rounds down, not towards zero: x = -1 falls into cell -1 and x = 1 into cell 0. The result's Y
  // holds the cell along Z.
  return {FloorToInt(position.X / CellSize), FloorToInt(position.Z / CellSize)};
}

void TallGrassPlant::Add(Vec3 position) {
  const Vec2Int cell = CellOf(position);
  plantCells[{cell.X, cell.Y}].push_back(position);
  ++plantCount;
}

void TallGrassPlant::Remove(Vec3 position) {
  const Vec2Int cell = CellOf(position);
  const auto plants = plantCells.find({cell.X, cell.Y});
  if (plants == plantCells.end()) return;
  const auto plant = std::ranges::find(plants->second, position);
  if (plant == plants->second.end()) return;
  plants->second.erase(plant);
  --plantCount;
}

bool TallGrassPlant::IsNear(Vec3 position, float reach) {
  if (plantCount == 0) return false;
  // For x = 3 and a reach of 2, the span from 1 to 5 touches cells 0 and 1. This square only picks
  // candidates; IsNearAny measures the distance.
  const Vec2Int first = CellOf(position - Vec3::One * reach), last = CellOf(position + Vec3::One * reach);
  for (int x = first.X; x <= last.X; ++x)
    for (int z = first.Y; z <= last.Y; ++z) {
      const auto plants = plantCells.find({x, z});
      if (plants != plantCells.end() && IsNearAny(plants->second, position, reach)) return true;
    }
  return false;
}

bool TallGrassPlant::IsNearAny(std::span<const Vec3> plants, Vec3 position, float reach) {
  constexpr float UpOrDown = 1.5f;
  return std::ranges::any_of(plants, [&](Vec3 plant) {
    return LengthSquared(Flat(plant - position)) <= reach * reach && std::abs(plant.Y - position.Y) <= UpOrDown;
  });
}

void TallGrassPlant::OnEnabled() {
  // Remembered because Remove needs exactly this position, even if the plant has moved since.
  _registered = Tf().Position();
  Add(*_registered);
}

void TallGrassPlant::OnDisabled() {
  if (const auto position = std::exchange(_registered, std::nullopt)) Remove(*position);
}
