/*
 * Fills one enemy spot of a block: Initialize rolls an enemy from the block's family or the spot's
 * own group, equips the spawner, and may add an extra enemy and a ring of companions. The rolls
 * hang on the block's GUID and on SceneGuid, while the spawner itself carries a GUID scoped to the
 * block. The room's limits are counted in block.Cast, which its spots share, so the order of calls
 * changes the outcome. EmptySpots repeats the family picks from baked metadata without spawning,
 * so both paths must draw on the cast in the same order.
 */
#include "game/dungeons/spawns/dungeon_enemy_async_spawner.hpp"

#include "engine/navigation/nav.hpp"
#include "game/dungeons/chests/dungeon_champion_arena.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/spawns/dungeon_resurrection.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/spawner_overrides.hpp"
#include "game/player/interaction/player_interactor.hpp"

REGISTER_TYPE(DungeonEnemyAsyncSpawner);

// The spots of a room are initialised in a fixed order, which decides which of them get the room's limited enemies, its
// extra enemy and its companions. An absent spot gets none.
void DungeonEnemyAsyncSpawner::Initialize(const PlacedDungeonBlock& placed) {
  // Taken once, before the spawner's GUID is overwritten below. Without this, a second Initialize
  // would scope a GUID that is scoped already and roll with another key.
  if (!SceneGuid) SceneGuid = _spawner->Guid;
  const std::string key = SceneGuid.ToString();
  _spawner->Guid = BlockGuids::Scoped(placed.BlockGuid, placed.IdOf(SceneGuid));
  // A skipped or absent spot leaves with its scoped GUID set but without touching block.Cast, so
  // it uses up none of the room's limits.
  if (_skipped || !DungeonDeactivateProbability::KeptInBlock(Tf(), placed.BlockGuid)) return;

  DungeonBlock& block = *placed.Block;
  // The extra is counted before the spot's own pick, as in EmptySpots. In the other order, the
  // last place under the limit could go to a different enemy.
  const auto extra = SpawnRoomExtra(block, key);
  const auto enemy = PickFor(block, DungeonRolls::Unit(block.Guid, key, "enemy-pick"));
  if (!enemy) return;

  // Equip moves and scales this spawner, and with it the extra enemy's spawner, which is its child. So the child gets
  // its own position and size back.
  const Vec3 extraPosition = extra ? extra->Tf().Position() : Vec3();
  BlockSpawn::Equip(*_spawner, *enemy, block, LevelOf(block, key, "enemy-level"));
  if (extra) {
    extra->Tf().SetPosition(extraPosition);
    block.EnemyGroup()->RoomExtra->ScaleSpawner(extra->Tf());
  }
  _spawner->SpawnAsync();
  if (const auto family = block.EnemyGroup(); family && !_groupOverride)
    SpawnPack(block, enemy, family->PackExtrasFor(enemy, &block.Cast), key);
}

Ref<AsyncObjectSpawner> DungeonEnemyAsyncSpawner::SpawnRoomExtra(DungeonBlock& block, std::string_view key) {
  constexpr Vec3 ExtraOffset{1.5f, 0.5f, 0};
  const auto family = block.EnemyGroup();
  // SendsExtra comes last because it counts the extra in the cast. The tests before it keep a spot
  // with its own group from using that up.
  if (_groupOverride || !family || !family->SendsExtra(_slot, block.Cast)) return nullptr;

  const auto extra = BlockSpawn::Ready(Tf(), &block,
                                       {.Name = "[room extra]",
                                        .Key = std::string(key) + ":extra",
                                        .Enemy = family->RoomExtra,
                                        .Place = Pose{Tf().ToWorld(ExtraOffset), Tf().Rotation()},
                                        .Level = LevelOf(block, key, "enemy-level:extra")},
                                       BlockSpawn::Death::Remembered);
  if (extra) extra->SpawnAsync();
  return extra;
}

int DungeonEnemyAsyncSpawner::LevelOf(const DungeonBlock& block, std::string_view key, std::string_view purpose) {
  return BlockSpawn::LevelFor(block, DungeonRolls::Unit(block.Guid, key, purpose));
}

// Needs the spawner's GUID to be scoped already, since PickFromFamily looks it up in
// CommanderSlots. A group override picks without the room's limits.
Ptr<DungeonEnemySetting> DungeonEnemyAsyncSpawner::PickFor(DungeonBlock& block, double unit) const {
  const auto family = block.EnemyGroup();
  if (_groupOverride) {
    const bool rises = IsRiser() && family && family->Riser && !IsUrnRiser();
    return rises ? family->Riser : _groupOverride->PickEnemy(_slot, unit);
  }
  return PickFromFamily(block, _spawner->Guid, _slot, unit);
}

Ptr<DungeonEnemySetting> DungeonEnemyAsyncSpawner::PickFromFamily(DungeonBlock& block, const Guid& spot,
                                                                  EnemySlotType slot, double unit) {
  const auto family = block.EnemyGroup();
  if (!family) return nullptr;
  // The commander is returned before Pick, so he takes no place under the melee limit.
  if (slot == EnemySlotType::Melee && family->Commander && block.CommanderSlots.contains(spot))
    return family->Commander;
  return family->Pick(slot, unit, &block.Cast);
}

// Skips and counts spots as Initialize does, in the order of metadata.Spawners. It resets
// block.Cast and leaves its own counts there, so a call between the Initialize calls of two spots
// would change what the later one gets. Without a family, a spot that is kept and has no fixed
// group is reported as empty.
std::vector<Guid> DungeonEnemyAsyncSpawner::EmptySpots(DungeonBlock& block, const BlockMetadata& metadata) {
  std::vector<Guid> empty;
  const auto family = block.EnemyGroup();
  block.Cast.Reset();
  for (const SpawnerSlotMeta& spot : metadata.Spawners) {
    if (spot.FixedGroup || !DungeonRolls::KeepChain(block.Guid, spot.KeepChain)) continue;
    const Guid guid = BlockGuids::Scoped(block.Guid, spot.Guid);
    // Called only for its effect on the cast: an extra enemy may take the place that this spot's
    // pick would have had.
    if (family) family->SendsExtra(spot.SlotType, block.Cast);
    const double unit = DungeonRolls::Unit(block.Guid, spot.Guid, "enemy-pick");
    if (!PickFromFamily(block, guid, spot.SlotType, unit)) empty.push_back(guid);
  }
  return empty;
}

// The companions stand in a ring around their leader.
void DungeonEnemyAsyncSpawner::SpawnPack(DungeonBlock& block, const Ptr<DungeonEnemySetting>& enemy, int count,
                                         const std::string& key) {
  // Turns the whole ring by one roll. With a roll of 0.25 and three companions, they stand at 90,
  // 210 and 330 degrees.
  const float phase = 360 * float(DungeonRolls::Unit(block.Guid, key, "enemy-pick:pack"));
  for (int i = 0; i < count; ++i) {
    const auto member = BlockSpawn::Ready(Tf(), &block,
                                          {.Name = fmt::format("[pack {}]", i),
                                           .Key = fmt::format("{}:pack:{}", key, i),
                                           .Enemy = enemy,
                                           .Place = BlockSpawn::At(&Tf()),
                                           .Level = LevelOf(block, key, fmt::format("enemy-level:pack:{}", i))},
                                          BlockSpawn::Death::Remembered);
    // The angle follows from i and count, so a missing member leaves a gap and the others keep
    // their places.
    if (!member) continue;
    const Vec3 direction = Quat::Euler(0, phase + float(i) * 360 / float(count), 0) * Vec3::Forward;
    member->Tf().SetPosition(_spawner->Tf().Position() + direction * PackRadius);
    member->Spawned.Add(this, &DungeonEnemyAsyncSpawner::SettleOnNavMesh);
    member->SpawnAsync();
  }
}

// Moves a companion to the nearest ground, or onto its leader's spot if the straight path from there is blocked.
void DungeonEnemyAsyncSpawner::SettleOnNavMesh(SceneObject& member) const {
  const Vec3 leader = _spawner->Tf().Position();
  const AreaMask areas = DungeonNavAreas::Ground();
  const auto ground = Nav::Nearest(member.Tf().Position(), PackRadius, areas);
  // If no ground is found, the leader's spot is used, just as when the path is blocked.
  const Vec3 target = ground && !Nav::BlockedAt(leader, *ground, areas) ? *ground : leader;
  if (const auto ai = member.Find<AI>())
    ai->TeleportTo(target);
  else
    member.Tf().SetPosition(target);
}

bool DungeonEnemyAsyncSpawner::IsRiser() const { return bool(Find<SpawnerOverride_SkeletonAppearFromGround>()); }

// The urn knows its risers but a riser doesn't know its urn, so this searches the whole scene.
// PickFor therefore asks it last.
bool DungeonEnemyAsyncSpawner::IsUrnRiser() const {
  for (auto root : Object().InScene()->Roots())
    for (auto urn : root->FindAllBelow<DungeonResurrection>(true))
      if (std::ranges::count(urn->Risers(), _spawner) > 0) return true;
  return false;
}

// Has to run before Initialize, which reads _skipped once.
void DungeonEnemyAsyncSpawner::StartSolved() {
  _skipped = true;
  if (_spawner) _spawner->SetEnabled(false);
}

// Champions aren't added, since plans don't count them: they guard a chest, and their number depends on the floor.
void DungeonEnemyAsyncSpawner::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  if (FindAbove<DungeonChampionArena>(true)) return;
  block.Spawners.push_back({.Guid = SceneGuid.ToString(),
                            .SlotType = _slot,
                            .FixedGroup = HasFixedGroup(),
                            .KeepChain = place.KeepChain,
                            .LocalPosition = place.LocalPosition});
}

void DungeonEnemyAsyncSpawner::Describe(Fields& f) {
  f("sceneGuid", SceneGuid, Fill::Required);
  f("spawner", _spawner, Fill::Self);
  f("slot", _slot);
  f("groupOverride", _groupOverride);
}
