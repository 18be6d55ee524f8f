// A spot for a chest with guards around it. The chest can be opened once all guards are dead.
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

// The block's Guid decides whether there is a chest, and the kinds, levels and positions of its guards. Once the chest
// has been opened, no guards appear again.
class DungeonChestSpawner : public Component,
                            public IDungeonBlockInitializable,
                            public IBakedPiece,
                            public IGatesInteractionValidator {
 public:
  const Guid& SpotGuid() const { return _guid; }
  const Ptr<DungeonGuardedChestSettings>& Settings() const { return _settings; }
  GuardedChestTier Tier() const { return _tier; }
  Ref<LootChest> Chest() const { return _chest; }
  bool IsEmptied() const;  // whether the chest is open, perhaps since an earlier visit this week
  const ChestGuardLock* Lock() const { return _lock.get(); }  // null without a chest, or if it was open when loaded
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
