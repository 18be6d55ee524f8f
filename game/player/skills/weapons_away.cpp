/*
 * Puts a slot out of use under one source key, waits, and gives it back. `_slots` lists what is
 * still away, so that the undo step set up in the constructor can return slots whose wait never
 * finished.
 */
#include "game/player/skills/weapons_away.hpp"

#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/equipment/player_equipment_slot.hpp"
#include "game/player/player.hpp"

WeaponsAway::WeaponsAway(Component* whole, SourceKey key) : Entity(whole), _whole(*whole), _key(key) {
  _whole.Undo([this] {
    for (const auto slot : std::exchange(_slots, {})) BringBack(slot);
  });
}

Task<> WeaponsAway::Keep(Ref<PlayerEquipmentSlot> slot, float seconds) {
  _slots.push_back(slot);
  slot->Deactivator.Activate(_key);
  slot->Hider.Activate(_key);
  const auto weapon = slot->Item();
  const double back = Time::Now() + seconds;
  // The slot reference is tested before its item is read, because the slot may vanish during the
  // wait.
  co_await Wait::Until(this, [&] { return Time::Now() >= back || !slot || slot->Item() != weapon; });
  std::erase(_slots, slot);
  BringBack(slot);
}

void WeaponsAway::BringBack(Ref<PlayerEquipmentSlot> slot) {
  if (!slot) return;
  slot->Deactivator.TryDeactivate(_key);
  slot->Hider.TryDeactivate(_key);
  if (const auto hero = _whole.Find<Player>())
    hero->EquipmentSets().Refresh();  // a refresh while the weapon was away didn't count it
}
