// Marks a door that the dungeon's map shows. Like all doors, it stays visible even if it hides the hero.
#pragma once
#include "engine/scene/component.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"

class DungeonMapDoor : public Component, public IBakedPiece {
 public:
  MapDoorKind Kind() const { return _kind; }

  void AddTo(BlockMetadata& block, const BakedPlace& place) const override {
    block.Doors.push_back({_kind, place.LocalPosition});
  }
  void Describe(Fields& f) override { f("kind", _kind); }

 private:
  MapDoorKind _kind = MapDoorKind::PreExit;
};
