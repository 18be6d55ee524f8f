/*
 * Chooses where a chest's loot is thrown and how widely it spreads. TargetFor and SpreadFor make
 * the same test, so both values come from the same source: a slot without a target has its spread
 * ignored too.
 */
#include "game/dungeons/chests/dungeon_loot_throw_slot.hpp"

#include "engine/data/types.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"

REGISTER_TYPE(DungeonLootThrowSlot);

Ref<DungeonLootThrowSlot> DungeonLootThrowSlot::SlotOf(const LootChest& chest) {
  return chest.FindAbove<DungeonLootThrowSlot>(true);
}

Ref<Transform> DungeonLootThrowSlot::TargetFor(const LootChest& chest) {
  const auto slot = SlotOf(chest);
  return slot && slot->_target ? slot->_target : chest.ThrowTarget;
}

float DungeonLootThrowSlot::SpreadFor(const LootChest& chest) {
  const auto slot = SlotOf(chest);
  return slot && slot->_target ? slot->Spread() : DefaultSpread;
}

void DungeonLootThrowSlot::Describe(Fields& f) {
  f("target", _target);
  f("spread", _spread);
}
