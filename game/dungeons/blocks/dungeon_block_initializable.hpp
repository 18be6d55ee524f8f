// Implemented by objects in a block's scene that need to know in which placed block they are. Initialize is called
// before they wake.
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
  Guid BlockGuid;     // the block's own, the seed of DungeonRolls in it
  Guid InstanceGuid;  // of the slot or chest spot that spawned the object; empty for objects of the scene

  // Returns an id of a piece that is unique within this block, but not within the stage. It depends on the slot, since
  // two slots may each have spawned a copy.
  Guid IdOf(const Guid& piece) const;
};

class IDungeonBlockInitializable {
 public:
  virtual ~IDungeonBlockInitializable() = default;
  virtual void Initialize(const PlacedDungeonBlock& block) = 0;
};

// Waits until the room of a piece has been awake for a frame, and has its ground.
Task<> RoomAwakes(Component& piece);
