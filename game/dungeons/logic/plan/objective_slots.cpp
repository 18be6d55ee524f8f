/*
 * Decides which blocks and slots can hold objective objects, and counts them for the stage's
 * facts. The placement code uses the same tests, so the counts agree with the spots it can find.
 */
#include "game/dungeons/logic/plan/objective_slots.hpp"

#include <algorithm>

#include "game/dungeons/logic/dungeon_rolls.hpp"

namespace {
int CountSlots(const Layout& layout, ObjectiveSlotPlacement::SlotList slots) {
  int count = 0;
  for (const PlacedBlock& placed : layout.Blocks)
    if (ObjectiveSlotPlacement::CanHoldShrineOrInscription(placed))
      count += int(ObjectiveSlotPlacement::KeptSlots(placed, slots).size());
  return count;
}
}  // namespace

namespace ObjectiveSlotPlacement {
bool HasContentScene(const PlacedBlock& placed) {
  return placed.Block && placed.Block->HasBlockScene && !placed.Block->IsCap;
}
// Relics have one more limit than shrines and inscriptions: they can't lie in the start block.
bool CanHoldRelic(const PlacedBlock& placed) {
  return CanHoldShrineOrInscription(placed) && placed.Role != BlockRole::Start;
}
bool CanHoldShrineOrInscription(const PlacedBlock& placed) {
  return HasContentScene(placed) && placed.Role != BlockRole::Exit && placed.Role != BlockRole::Secret;
}

// The block must not be null, which the CanHold tests ensure. The pointers lead into its metadata.
std::vector<const ObjectiveSlotMeta*> KeptSlots(const PlacedBlock& placed, SlotList slots) {
  std::vector<const ObjectiveSlotMeta*> kept;
  // Slots without a GUID are left out, as it becomes the spot's key.
  for (const ObjectiveSlotMeta& slot : placed.Block->*slots)
    if (!slot.Guid.empty() && DungeonRolls::KeepChain(placed.Guid, slot.KeepChain)) kept.push_back(&slot);
  return kept;
}

// One taken spot rules out the whole block, whichever slot it is in.
bool IsTaken(const PlacedBlock& placed, std::span<const KeySpot> taken) {
  return std::ranges::find(taken, placed.Index, &KeySpot::BlockIndex) != taken.end();
}

// Counts blocks, not slots, because Relics uses each block once.
int PickupBlocks(const Layout& layout, std::span<const KeySpot> taken) {
  return int(std::ranges::count_if(layout.Blocks, [&](const PlacedBlock& placed) {
    return CanHoldRelic(placed) && !IsTaken(placed, taken) && !KeptSlots(placed, &BlockMetadata::PickupSlots).empty();
  }));
}
int ShrineSlots(const Layout& layout) { return CountSlots(layout, &BlockMetadata::ShrineSlots); }
int InscriptionSlots(const Layout& layout) { return CountSlots(layout, &BlockMetadata::InscriptionSlots); }
}  // namespace ObjectiveSlotPlacement
