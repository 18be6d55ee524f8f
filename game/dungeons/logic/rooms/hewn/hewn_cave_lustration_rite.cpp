/*
 * Rolls which spots have altars, and lights an altar when a wet hero makes an offering there.
 */
#include "game/dungeons/logic/rooms/hewn/hewn_cave_lustration_rite.hpp"

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/rolled_choice.hpp"

HewnCaveLustrationRite HewnCaveLustrationRite::Roll(const Guid& block, std::string_view key, int floor) {
  SplitMix64 stream = DungeonRolls::Stream(block, key, Purpose);
  return HewnCaveLustrationRite(RollChoice(stream, Spots, AltarsFor(floor)));
}

// The binary search needs `_active` in ascending order.
bool HewnCaveLustrationRite::IsActive(int spot) const { return std::ranges::binary_search(_active, spot); }

HewnCaveLustrationRite::Result HewnCaveLustrationRite::Offer(int spot, bool isWet) {
  if (!IsActive(spot) || IsLit(spot)) return Result::None;
  // Checked after the spot, so a missing or burning altar gives None, wet or not.
  if (!isWet) return Result::Dry;
  _lit.insert(spot);
  return IsSolved() ? Result::Open : Result::Lit;
}
