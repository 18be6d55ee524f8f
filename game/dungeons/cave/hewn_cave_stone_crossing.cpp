#include "game/dungeons/cave/hewn_cave_stone_crossing.hpp"

#include "game/dungeons/cave/hewn_cave_sinking_stone.hpp"
#include "game/dungeons/cave/hewn_cave_stone_crossing_roll.hpp"
#include "game/dungeons/hooks/dungeon_revive_point.hpp"
#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/run/current_stage.hpp"

REGISTER_TYPE(HewnCaveStoneCrossing);

void HewnCaveStoneCrossing::Initialize(const PlacedDungeonBlock& placed) {
  const auto stage = CurrentStage::Plan();
  const int floor = stage ? stage->Key.Floor : HewnCaveStoneCrossingRoll::MoreFromFloor;
  const Guid block = placed.Block ? placed.BlockGuid : Guid();
  const std::vector<bool> sinking = HewnCaveStoneCrossingRoll::Sinking(block, _guid, floor, int(_seeded.size()));
  for (size_t i = 0; i < sinking.size(); ++i)
    if (_seeded[i]) _seeded[i]->Armed = sinking[i];
  if (!std::exchange(_registered, true)) DungeonRevivePoint::Zones.Add(this, &HewnCaveStoneCrossing::ExcludesRevive);
}

bool HewnCaveStoneCrossing::ExcludesRevive(Vec3 point) const {
  return Near(_seeded, point) || Near(_alwaysSinking, point);
}

bool HewnCaveStoneCrossing::Near(const Stones& stones, Vec3 point) const {
  return std::ranges::any_of(stones, [&](const auto& stone) {
    return stone && Length(Flat(stone->Tf().Position() - point)) < _reviveClearance;
  });
}

void HewnCaveStoneCrossing::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("seeded", _seeded);
  f("alwaysSinking", _alwaysSinking);
  f("reviveClearance", _reviveClearance);
}
