/*
 * Switches a trap and its navigation obstacle on or off together, by a roll made from the block's
 * guid and the spot's link. Initialize and Allows both ask IsPresentIn, so they agree.
 */
#include "game/dungeons/traps/dungeon_trap_spot.hpp"

#include "engine/navigation/nav_piece.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"

REGISTER_TYPE(DungeonTrapSpot);

bool DungeonTrapSpot::Allows(const Component& piece, const Guid& blockGuid) {
  const auto spot = piece.FindAbove<DungeonTrapSpot>(true);
  // The search may find the piece itself. A spot must be initialized even when absent, since that
  // is what hides its trap.
  return !spot || spot.Get() == &piece || spot->IsPresentIn(blockGuid);
}

bool DungeonTrapSpot::IsPresentIn(const Guid& blockGuid) const { return DungeonRolls::Keep(blockGuid, Link()); }

void DungeonTrapSpot::Initialize(const PlacedDungeonBlock& block) {
  const bool isPresent = IsPresentIn(block.BlockGuid);
  if (_trap) _trap->SetActive(isPresent);
  if (_obstacle) _obstacle->SetEnabled(isPresent);
}

void DungeonTrapSpot::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("chance", _chance);
  f("trap", _trap);
  f("obstacle", _obstacle);
}
