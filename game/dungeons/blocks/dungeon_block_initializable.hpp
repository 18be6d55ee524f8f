// How the objects of a block's scene learn where it was placed. They are told while they are still inactive.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/core/ref.hpp"
#include "engine/core/task.hpp"

class Component;
class DungeonBlock;
class DungeonBlockScene;

struct PlacedDungeonBlock {
  Ref<DungeonBlockScene> Scene;
  Ref<DungeonBlock> Block;
  Guid BlockGuid;     // that block's: the seed of all that is rolled in it
  Guid InstanceGuid;  // of the random slot that spawned the object; empty for the scene's own

  // By which a piece is known within the block: two slots may have made a copy each.
  Guid IdOf(const Guid& piece) const;
};

class IDungeonBlockInitializable {
 public:
  virtual ~IDungeonBlockInitializable() = default;
  virtual void Initialize(const PlacedDungeonBlock& block) = 0;
};

// Until the room of a piece has been awake for a frame: it has its ground then, and its gates know their locks.
Task<> RoomAwakes(Component& piece);
