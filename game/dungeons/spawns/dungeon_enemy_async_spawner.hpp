// An enemy's spot in a block: who stands there follows from the block's family and rolls, the same at every visit.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

class DungeonEnemyAsyncSpawner : public Component,
                                 public IDungeonBlockInitializable,
                                 public IBakedPiece,
                                 public IDungeonEndTrial {
 public:
  static constexpr float PackRadius = 1.3f;  // metres between companions and their leader

  Guid SceneGuid;  // of the spot within its block; by default that of its spawner

  Ref<AsyncObjectSpawner> Spawner() const { return _spawner; }
  EnemySlotType Slot() const { return _slot; }
  bool HasFixedGroup() const { return bool(_groupOverride); }
  bool IsRiser() const;     // it comes out of the ground
  bool IsUrnRiser() const;  // an urn of its room makes it rise again and again

  // The spots of a block on which nobody will stand, since its family limits the number of enemies in a room.
  static std::vector<Guid> EmptySpots(DungeonBlock& block, const BlockMetadata& metadata);

  void Initialize(const PlacedDungeonBlock& placed) override;
  void StartSolved() override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  Ref<AsyncObjectSpawner> SpawnRoomExtra(DungeonBlock& block, std::string_view key);
  Ptr<DungeonEnemySetting> PickFor(DungeonBlock& block, double unit) const;
  static Ptr<DungeonEnemySetting> PickFromFamily(DungeonBlock& block, const Guid& spot, EnemySlotType slot,
                                                 double unit);
  void SpawnPack(DungeonBlock& block, const Ptr<DungeonEnemySetting>& enemy, int count, const std::string& key);
  static int LevelOf(const DungeonBlock& block, std::string_view key, std::string_view purpose);
  void SettleOnNavMesh(SceneObject& member) const;

  Ref<AsyncObjectSpawner> _spawner;
  EnemySlotType _slot = EnemySlotType::Melee;
  // Fills this spot whatever the block's family is. Only a riser without an urn gives way to the family's own Riser.
  Ptr<DungeonEnemyGroupSettings> _groupOverride;
  bool _skipped = false;
};
