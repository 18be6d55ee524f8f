// A spot where a chest may stand with its guards around it. It opens once they are all dead.
#pragma once
#include <memory>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/chests/dungeon_guarded_chest_settings.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class DungeonBlock;
class Health;
class LootChest;

// Chest, guards, their levels and places follow from the block's rolls. An opened chest has no guards any more.
class DungeonChestSpawner : public Component, public IDungeonBlockInitializable, public IGatesInteractionValidator {
 public:
  static const std::vector<Ref<DungeonChestSpawner>>& Active();  // those that have their chest

  const Guid& SpotGuid() const { return _guid; }
  const Ptr<DungeonGuardedChestSettings>& Settings() const { return _settings; }
  GuardedChestTier Tier() const { return _tier; }
  Ref<LootChest> Chest() const { return _chest; }
  const ChestGuardLock* Lock() const { return _lock.get(); }  // none unless a closed chest stands there
  const std::vector<Ref<Health>>& Guards() const { return _guards; }
  void KillGuards();

  GatesValidationState State() const override;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void Initialize(const PlacedDungeonBlock& placed) override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  using Component::Validate;
  void SpawnChest(const PlacedDungeonBlock& placed);
  Task<> SpawnGuards(Ref<DungeonBlock> block, int count);
  Task<> SpawnGuard(Ref<DungeonBlock> block, int index, float angle);
  Vec3 GuardPosition(float angle) const;
  void OnGuardDied(Health& guard);
  void OnUnlocked();
  static Ref<SceneObject> ShowIndicator(Transform& over);

  Guid _guid;
  Ptr<DungeonGuardedChestSettings> _settings;

  GuardedChestTier _tier = GuardedChestTier::None;
  Ref<LootChest> _chest;
  std::unique_ptr<ChestGuardLock> _lock;
  std::vector<Ref<Health>> _guards;
  Ref<SceneObject> _chestIndicator;
};
