/*
 * Carries out the actions behind the item buttons, mostly by passing them to the player's
 * equipment. Those that open a window are tasks and go on only after it is closed or answered.
 * PutOn builds on TakeOff, so a refusal there stops the exchange before anything has changed.
 */
#include "game/ui/windows/items/item_actions.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details.hpp"
#include "game/ui/windows/items/item_flags.hpp"

static constexpr float RewardedRepairBelow = 0.8f;

Task<> ItemActions::OpenDetails(Ptr<IInventoryItem> equipment, Ref<UIItemDetails> openedFrom) {
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_EquipmentDetails>);
  window->Initialize(equipment);
  co_await window->WaitForClosed();
  // The panel may be gone after the wait, or none was given.
  if (openedFrom) openedFrom->ScheduleRefresh();
}

bool ItemActions::OffersRewardedRepair(const IInventoryItem& item) {
  const auto durability = item.Durability();
  // The bound is exclusive: a weapon at 0.5 gets the offer, one at 0.8 doesn't, and neither does
  // an item without durability.
  return durability && durability->Value() < RewardedRepairBelow &&
         (item.Data<WeaponData>() || item.Data<ArmourData>());
}

void ItemActions::Repair(IInventoryItem& item, AssetRef<AudioEffect> sfx) {
  // An item without durability is left as it is, but the sound plays all the same.
  if (const auto durability = item.Durability()) durability->RestoreToDefaultValue();
  SoundManager::PlaySfx2D(sfx).Detach();
}

std::string ItemActions::NameForAnalytics(const IInventoryItem& item) {
  return item.Data() ? item.Data()->AssetName() : "item";
}

Task<bool> ItemActions::TakeOff(Ptr<IInventoryItem> item, AssetRef<AudioEffect> sfx) {
  if (!ItemFlags::IsCursed(*item)) {
    Facade::Player->Equipment().Deequip(*item);
    SoundManager::PlaySfx2D(sfx).Detach();
    co_return true;
  }
  const auto question = co_await WindowManager::OpenWindowAsync(WindowHandlers::SalvageCursedItemConfirmation);
  if (!co_await question->WaitForResult()) co_return false;
  // Taken off before it is salvaged, so that no slot still holds it by then.
  Facade::Player->Equipment().Deequip(*item);
  Facade::Player->Equipment().Salvage({item});
  co_return true;
}

Task<bool> ItemActions::PutOn(Ptr<IInventoryItem> item, Ref<PlayerEquipmentSlot> slot) {
  if (const auto worn = slot->Item(); worn && !co_await TakeOff(worn)) co_return false;
  Facade::Player->Equipment().Deequip(*item);  // one item is never in two slots
  slot->Equip(item);
  co_return true;
}
