// Binds a chest to its placed block: each copy of the block has a chest with its own state. Notifies the run when the
// chest is opened.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"

class LootChest;

class DungeonLootChest : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  LootChest& Chest() const { return *_chest; }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  void OnOpened();

  Ref<LootChest> _chest;
  Guid _sceneGuid;  // the chest's own, before it was scoped to the block
  Subscription _opened;
};
