// The slots of a layout where objectives can put something, and how many there are. A slot is live if all rolls of its
// keep chain succeed.
#pragma once
#include <span>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"
#include "game/dungeons/logic/plan/key_spot.hpp"

namespace ObjectiveSlotPlacement {
using SlotList = std::vector<ObjectiveSlotMeta> BlockMetadata::*;

bool HasContentScene(const PlacedBlock& placed);
bool CanHoldRelic(const PlacedBlock& placed);
bool CanHoldShrineOrInscription(const PlacedBlock& placed);

std::vector<const ObjectiveSlotMeta*> KeptSlots(const PlacedBlock& placed, SlotList slots);  // the live ones

bool IsTaken(const PlacedBlock& placed, std::span<const KeySpot> taken);  // whether one of the spots is in the block

// Returns the number of blocks where a relic can lie, without those that contain a taken spot.
int PickupBlocks(const Layout& layout, std::span<const KeySpot> taken = {});
int ShrineSlots(const Layout& layout);
int InscriptionSlots(const Layout& layout);
}  // namespace ObjectiveSlotPlacement
