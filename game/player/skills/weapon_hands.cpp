/*
 * Funnels three events of each hero weapon slot into one callback that takes no arguments.
 */
#include "game/player/skills/weapon_hands.hpp"

#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"

std::vector<Subscription> WeaponHands::Watch(Ref<Player> player, const Callback<void()>& changed) {
  std::vector<Subscription> watches;
  // With no player or an empty callback the result is an empty vector, so the caller needs no
  // special case.
  if (!player || !changed) return watches;
  const auto tell = [changed](auto&&...) { changed(); };
  for (PlayerEquipmentSlot* slot : player->Equipment().HeroWeaponSlots()) {
    watches.push_back(slot->ActiveSelfChanged.Subscribe(changed.Owner(), tell));
    watches.push_back(slot->EquippedItemChanged.Subscribe(changed.Owner(), tell));
    watches.push_back(slot->Deactivator.StateChanged.Subscribe(changed.Owner(), tell));
  }
  return watches;
}
