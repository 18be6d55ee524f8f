/*
 * Puts the spot's own enemy on each of its points, provided that the block's family uses this kind
 * of spot and the object stays in the block.
 */
#include "game/dungeons/spawns/dungeon_family_spot.hpp"

#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"

REGISTER_TYPE(DungeonFamilySpot);

bool DungeonFamilySpot::IsActiveFor(Ref<DungeonEnemyGroupSettings> family, DungeonFamilySpotKind kind) {
  // The kinds are bits: a family with Nest | Roost has 3, and 3 & 2 is not 0, so a Roost is
  // active. None matches nothing.
  return family && ShareAny(family->Spots, kind);
}

void DungeonFamilySpot::Initialize(const PlacedDungeonBlock& placed) {
  // StartSolved only counts if it was called before this.
  if (_startSolved || !placed.Block || !_content) return;
  if (!IsActiveFor(placed.Block->EnemyGroup(), _kind)) return;
  if (!DungeonDeactivateProbability::KeptInBlock(Tf(), placed.BlockGuid)) return;

  const std::string id = placed.IdOf(_guid).ToString();
  for (size_t i = 0; i < _points.size(); ++i) {
    // An empty point is passed over but keeps its number, so the keys of the points after it stay
    // the same.
    if (!_points[i]) continue;
    const auto spawner = BlockSpawn::Ready(*_points[i], placed.Block,
                                           {.Name = fmt::format("[{} {}]", EnumName(_kind), i),
                                            .Key = fmt::format("{}:spot:{}", id, i),
                                            .Enemy = _content,
                                            .Place = BlockSpawn::At(_points[i])},
                                           BlockSpawn::Death::Remembered);
    if (spawner) spawner->SpawnAsync();
  }
}

void DungeonFamilySpot::Describe(Fields& f) {
  f("kind", _kind);
  f("content", _content);
  f("guid", _guid, Fill::Required);
  f("points", _points);
}
