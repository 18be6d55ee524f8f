/*
 * Writes a slot's key and place into the metadata list of its kind, from which the key can be
 * matched with a plan's SpotKey.
 */
#include "game/dungeons/objectives/content/dungeon_objective_slot.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(DungeonObjectiveSlot);

void DungeonObjectiveSlot::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  // Kinds other than Pickup and Shrine go to the inscriptions.
  auto& slots = _kind == DungeonObjectiveSlotKind::Pickup   ? block.PickupSlots
                : _kind == DungeonObjectiveSlotKind::Shrine ? block.ShrineSlots
                                                            : block.InscriptionSlots;
  slots.push_back({Key(), place.KeepChain, place.LocalPosition});
}

void DungeonObjectiveSlot::Describe(Fields& f) {
  f("kind", _kind);
  f("guid", _guid, Fill::Required);
}
