// Beside an ordinary thing of the world that remembers its state: in a dungeon each placed block remembers its own.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class SavedFlag;

class DungeonState : public Component, public IDungeonBlockInitializable {
 public:
  Guid SceneGuid;  // the thing's own, before it got that of the block

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  Ref<SavedFlag> _objectState;
};
