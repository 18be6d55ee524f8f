/*
 * Rolls for each block between working spears, a harpy plate and rusted spears. Both rolls use the
 * block's guid and RollKey, and AddRollsTo hands out the same key and chances, so a change to one
 * side must be made to the other.
 */
#include "game/dungeons/traps/moving/dungeon_trap_spear_spikes_randomizer.hpp"

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/traps/dungeon_harpy_plate.hpp"
#include "game/dungeons/traps/moving/dungeon_trap_spear_spikes.hpp"

REGISTER_TYPE(DungeonTrapSpearSpikesRandomizer);

void DungeonTrapSpearSpikesRandomizer::Initialize(const PlacedDungeonBlock& block) {
  const bool works = DungeonRolls::SpearActive(block.BlockGuid, RollKey(), Probability);
  // Rolled only if the trap works: with the default chances, 0.5 * 0.5 = 0.25 for a harpy plate,
  // 0.25 for spears and 0.5 for rust.
  const bool isHarpys = works && DungeonRolls::HarpySpot(block.BlockGuid, RollKey(), HarpyChance());
  _trap->SetActive(works && !isHarpys);
  if (!_harpyPlate) return;
  _harpyPlate->Object().SetActive(isHarpys);
  if (isHarpys) _harpyPlate->Initialize(block);
}

void DungeonTrapSpearSpikesRandomizer::AddRollsTo(TrapMeta& trap) const {
  trap.RandomizerGuid = RollKey();
  trap.RandomizerProbability = Probability;
  trap.HarpyChance = HarpyChance();
}

void DungeonTrapSpearSpikesRandomizer::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("trap", _trap, Fill::Child);
  f("harpyPlate", _harpyPlate);
  f("harpyChance", _harpyChance);
}
