// Add it to an object of a dungeon that remembers its state in a SavedFlag. The object then has a separate state in
// each placed block.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class SavedFlag;

class DungeonState : public Component, public IDungeonBlockInitializable {
 public:
  Guid SceneGuid;  // the object's own Guid, before it got one for the block

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  Ref<SavedFlag> _objectState;
};
