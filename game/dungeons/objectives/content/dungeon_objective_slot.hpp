// A place in a room where an objective of the stage may put something: a relic, a fire to light, a stone to read.
#pragma once
#include <string>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"

class DungeonBlock;

enum class DungeonObjectiveSlotKind : uint8_t { Pickup, Shrine, Inscription };

class DungeonObjectiveSlot : public Component, public IBakedPiece {
 public:
  // Set by DungeonObjectiveContent.
  Ref<DungeonBlock> Block;
  Ref<SceneObject> Content;
  std::string ContentAddress;  // of the template that the content is a copy of
  bool Loading = false;

  DungeonObjectiveSlotKind Kind() const { return _kind; }
  Guid SlotGuid() const { return _guid; }
  std::string Key() const { return _guid.ToString(); }  // how plans refer to the slot

  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  DungeonObjectiveSlotKind _kind = DungeonObjectiveSlotKind::Pickup;
  Guid _guid;
};
