// Whoever opens a chest of this room brings its roof down, piece by piece.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class AudioEffect;
class DungeonLootChest;
class DungeonRoofFall;

class DungeonCaveIn : public Component, public IDungeonBlockInitializable {
 public:
  const std::vector<Ref<DungeonRoofFall>>& Falls() const { return _falls; }
  float Delay() const { return _delay; }
  float Interval() const { return _interval; }

  void Begin();  // later calls do nothing

  void Initialize(const PlacedDungeonBlock& block) override;
  void Describe(Fields& f) override;

 private:
  void OnChestOpened(DungeonLootChest& chest, Guid chestGuid);
  Task<> RunAsync();

  std::vector<Ref<DungeonRoofFall>> _falls;  // in the order in which they drop
  float _delay = 1.5f;                       // seconds from the rumble to the first
  float _interval = 0.5f;
  Ptr<AudioEffect> _rumbleSfx;

  Subscription _chests;
  bool _started = false;
};
