// How the objects of a block's scene learn where it was placed. They are told while they are still inactive.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/core/ref.hpp"

class DungeonBlock;
class DungeonBlockScene;

struct PlacedDungeonBlock {
  Ref<DungeonBlockScene> Scene;
  Ref<DungeonBlock> Block;
  Guid BlockGuid;     // that block's: the seed of all that is rolled in it
  Guid InstanceGuid;  // of the random slot that spawned the object; empty for the scene's own
};

class IDungeonBlockInitializable {
 public:
  virtual ~IDungeonBlockInitializable() = default;
  virtual void Initialize(const PlacedDungeonBlock& block) = 0;
};
