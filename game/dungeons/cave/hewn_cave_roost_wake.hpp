// The first chest that is opened in a room wakes those who roost there.
#pragma once
#include "engine/scene/component.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class DungeonFamilySpot;
class DungeonLootChest;

class HewnCaveRoostWake : public Component, public IDungeonBlockInitializable {
 public:
  const std::vector<Ref<DungeonFamilySpot>>& Roosts() const { return _roosts; }
  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  void OnChestOpened(DungeonLootChest& chest, Guid guid);

  std::vector<Ref<DungeonFamilySpot>> _roosts;
  float _range = 30;  // metres, from which they find the hero at least

  Subscription _waiting;
};
