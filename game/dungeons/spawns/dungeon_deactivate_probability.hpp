// An object of a block's scene that stands in some copies of the block only. Plans foresee which.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

class IGuidable;

class DungeonDeactivateProbability : public Component, public IDungeonBlockInitializable {
 public:
  // Whether the object and all above it stay in this block. Spawners call this before they spawn.
  static bool KeptInBlock(const Transform& transform, const Guid& blockGuid);

  Guid KeyGuid() const;
  KeepLink Link() const { return {KeyGuid().ToString(), _probability}; }

  void Initialize(const PlacedDungeonBlock& block) override;
  void Describe(Fields& f) override;

 private:
  Ref<IGuidable> _guidable;  // its GUID names the roll
  Guid _guid;                // names the roll if _guidable is null
  float _probability = 0.5f;
};
