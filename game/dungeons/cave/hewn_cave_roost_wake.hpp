// The first chest that is opened in a room wakes the enemies that roost there.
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
  float _range = 30;  // metres; they notice the hero at this distance, even if their own range is shorter

  Subscription _waiting;
};
