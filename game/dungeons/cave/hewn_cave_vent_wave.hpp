// Geysers that erupt one after the other, again and again, in an order that depends on the block.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class HewnCaveGeyser;

class HewnCaveVentWave : public Component, public IDungeonBlockInitializable {
 public:
  static std::vector<int> Order(const Guid& blockGuid, std::string_view key, int count);

  const std::vector<Ref<HewnCaveGeyser>>& Vents() const { return _vents; }
  float Interval() const { return _interval; }
  float Calm() const { return _calm; }
  float DeepCalm() const { return _deepCalm; }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  Task<> RunAsync(std::vector<int> order, float calm);

  Guid _guid;
  std::vector<Ref<HewnCaveGeyser>> _vents;
  float _interval = 1;             // seconds from one geyser to the next
  float _calm = 4, _deepCalm = 3;  // extra seconds after the last geyser; _deepCalm on deep floors
  int _deepFromFloor = 6;
  bool _running = false;
};
