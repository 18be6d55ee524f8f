// A spot where a chest may stand with its guards around it. It opens once they are all dead.
#pragma once
#include <memory>
#include <unordered_set>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/chests/dungeon_guarded_chest_settings.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class DungeonBlock;
class Health;
class LootChest;

// Chest, guards, their levels and places follow from the block's rolls. Who has opened it meets no guards there again.
class DungeonChestSpawner : public Component,
                            public IDungeonBlockInitializable,
                            public IBakedPiece,
                            public IGatesInteractionValidator {
 public:
  const Guid& SpotGuid() const { return _guid; }
  const Ptr<DungeonGuardedChestSettings>& Settings() const { return _settings; }
  GuardedChestTier Tier() const { return _tier; }
  Ref<LootChest> Chest() const { return _chest; }
  bool IsEmptied() const;  // perhaps on an earlier visit of the week: then nothing is left for anybody to lock
  const ChestGuardLock* Lock() const { return _lock.get(); }  // none unless a closed chest stands there
  const std::vector<Ref<Health>>& Guards() const { return _guards; }
  void KillGuards();

  GatesValidationState State() const override;
  using Component::Validate;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void Initialize(const PlacedDungeonBlock& placed) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  void PlaceChest(const PlacedDungeonBlock& placed);
  void LockChest(const PlacedDungeonBlock& placed);
  Task<> SpawnGuards(Ref<DungeonBlock> placedIn, int count);
  Task<> SpawnGuard(Ref<DungeonBlock> placedIn, Ref<DungeonEnemyGroupSettings> group, int index, float angle);
  Vec3 GuardPosition(float angle) const;
  void Watch(Health& guard);
  void OnUnlocked();

  Guid _guid;
  Ptr<DungeonGuardedChestSettings> _settings;

  GuardedChestTier _tier = GuardedChestTier::None;
  Ref<LootChest> _chest;
  std::unique_ptr<ChestGuardLock> _lock;
  std::vector<Ref<Health>> _guards;
  std::unordered_set<Ref<Health>> _deadGuards;
  Ref<SceneObject> _chestIndicator;
};
