#include "game/dungeons/cave/hewn_cave_vent_wave.hpp"

#include <numeric>

#include "game/dungeons/cave/hewn_cave_geyser.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/run/current_stage.hpp"

REGISTER_TYPE(HewnCaveVentWave);

std::vector<int> HewnCaveVentWave::Order(const Guid& blockGuid, std::string_view key, int count) {
  std::vector<int> order(static_cast<size_t>(count));
  std::iota(order.begin(), order.end(), 0);
  DungeonRolls::Stream(blockGuid, key, "vent-wave").Shuffle(order);
  return order;
}

void HewnCaveVentWave::Initialize(const PlacedDungeonBlock& placed) {
  if (_vents.empty() || std::exchange(_running, true)) return;
  const Guid block = placed.Block ? placed.BlockGuid : Guid();
  RunAsync(Order(block, _guid.ToString(), int(_vents.size())),
           CurrentStage::Floor() < _deepFromFloor ? _calm : _deepCalm)
      .Detach();
}

Task<> HewnCaveVentWave::RunAsync(std::vector<int> order, float calm) {
  co_await RoomAwakes(*this);
  while (true) {
    for (const int index : order) {
      if (const auto vent = _vents[size_t(index)]) vent->Fire();
      co_await Wait::Seconds(_interval, this);
    }
    co_await Wait::Seconds(calm, this);
  }
}

void HewnCaveVentWave::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("vents", _vents);
  f("interval", _interval);
  f("calm", _calm);
  f("deepCalm", _deepCalm);
  f("deepFromFloor", _deepFromFloor);
}
