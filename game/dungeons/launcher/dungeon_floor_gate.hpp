// Activates its object only from a given floor of the dungeon on, and in all endless runs.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class DungeonFloorGate : public Component, public IDungeonBlockInitializable {
 public:
  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override { f("fromFloor", _fromFloor); }

 private:
  int _fromFloor = 1;
};
