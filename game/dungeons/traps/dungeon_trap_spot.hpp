// A place for a trap that only some copies of a block have. Plans foresee which.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

class NavObstacle;

class DungeonTrapSpot : public Component, public IDungeonBlockInitializable {
 public:
  // Whether a piece of the block's scene should be initialized: false below a spot that is absent in this block.
  static bool Allows(const Component& piece, const Guid& blockGuid);

  bool IsPresentIn(const Guid& blockGuid) const;
  KeepLink Link() const { return {_guid.ToString(), _chance}; }
  Ref<SceneObject> Trap() const { return _trap; }

  void Initialize(const PlacedDungeonBlock& block) override;
  void Describe(Fields& f) override;

 private:
  Guid _guid;
  float _chance = 0.5f;
  Ref<SceneObject> _trap;
  Ref<NavObstacle> _obstacle;  // keeps enemies off the trap
};
