// Equipping, taking off and salvaging items, by the player or automatically.
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

namespace {
constexpr std::string_view SalvageAchievement = "Achievement-Salvage";

// Returns an empty name if the item is neither armour nor a weapon.
std::string_view SlotNameFor(const ItemData& data) {
  static constexpr std::pair<ItemCategory, std::string_view> ArmourSlots[] = {{ItemCategory::Helmet, "Head"},
                                                                              {ItemCategory::Body, "Body"},
                                                                              {ItemCategory::Gloves, "Gloves"},
                                                                              {ItemCategory::Boots, "Boots"}};
  // Weapons map to the first set's slot of the hand they prefer, never to LeftArm2 or RightArm2.
  if (auto* weapon = As<const WeaponData>(&data))
    return weapon->PrimaryHand() == WeaponData::Hand::Left ? "LeftArm" : "RightArm";
  for (auto [category, name] : ArmourSlots)
    if (As<const ArmourData>(&data) && data.ItemCategory().Is(category)) return name;
  return {};
}

int SalvagedCount(int neededForRepair) {
  constexpr float MostShare = 0.5f;
  // A share of at most half of 1 would practically always round to 0, so a single piece comes back
  // with a chance of one half instead. Otherwise up to half is returned: of 4 needed, 0 to 2.
  if (neededForRepair == 1) return Random::Value() > MostShare;
  return RoundToInt(Random::Float(0, MostShare) * float(neededForRepair));
}
}  // namespace

void PlayerEquipment::Equip(Ptr<IInventoryItem> equipmentItem, bool replace) {
  if (equipmentItem->Data<WeaponData>()) {
    EquipMainHand(equipmentItem, replace);
    return;
  }
  if (equipmentItem->Data<HealPotionData>()) {
    MoveInto(Potion(), equipmentItem, replace);
    return;
  }
  if (equipmentItem->ItemCategory().Is(ItemCategory::Pendant)) {
    MoveInto(Pendant(), equipmentItem, replace);
    return;
  }
  if (equipmentItem->Data<RingData>()) {
    // With `replace` the ring always goes to Ring1. Without it, the ring takes Ring1 if that is
    // free, otherwise Ring2, where MoveInto refuses it if that is occupied too.
    MoveInto(replace || !Ring1().Data() ? Ring1() : Ring2(), equipmentItem, replace);
    return;
  }
  if (const auto armour = equipmentItem->Data<ArmourData>()) {
    // SlotNameFor returns an empty name for armour of another category, which matches none of the
    // four slots and so ends in the exception.
    const auto target = std::ranges::find(_heroArmourSlots, SlotNameFor(*armour), &Slot::Name);
    if (target == _heroArmourSlots.end()) throw std::invalid_argument("no slot takes " + armour->AssetName());
    MoveInto(**target, equipmentItem, replace);
  }
}

void PlayerEquipment::EquipMainHand(Ptr<IInventoryItem> weaponItem, bool replace) {
  EquipInHand(std::move(weaponItem), true, replace);
}

void PlayerEquipment::EquipSecondaryHand(Ptr<IInventoryItem> weaponItem, bool replace) {
  EquipInHand(std::move(weaponItem), false, replace);
}

void PlayerEquipment::EquipInHand(Ptr<IInventoryItem> weaponItem, bool mainHand, bool replace) {
  const auto weapon = weaponItem->Data<WeaponData>();
  if (!weapon) return;
  // A weapon that prefers the left goes left as main hand (true == true) and right as secondary
  // (true == false); one that prefers the right goes the other way round.
  const bool goesLeft = (weapon->PrimaryHand() == WeaponData::Hand::Left) == mainHand;
  Slot* inUse = goesLeft ? ActiveLeftArmSlot() : ActiveRightArmSlot();
  // While an arm's weapons are stowed, neither of its slots is active, so the first set's slot is
  // used.
  MoveInto(inUse ? *inUse : goesLeft ? LeftArm() : RightArm(), weaponItem, replace);
}

void PlayerEquipment::MoveInto(Slot& target, Ptr<IInventoryItem> item, bool replace) {
  // Checked before Deequip, so that a refused item stays in the slot where it is.
  if (target.Data() && !replace) return;
  Deequip(*item);  // one item is never in two slots
  target.Equip(item);
}

void PlayerEquipment::Deequip(const IInventoryItem& itemData) {
  // Compared by Guid, so that a different view of the same item is found too.
  const std::string key = itemData.Guid();
  for (Slot* slot : _slots)
    if (slot->Item() && slot->Item()->Guid() == key) {
      slot->Equip(nullptr);
      return;
    }
}

// Equips the first piece of each kind that a hero ever gets, except jewellery, if its slot is free. The code that gives
// it to him adds its tags only after putting it into his inventory, so this waits a frame.
void PlayerEquipment::AutoEquip(TreeElement& added) {
  const Ref<InventoryItemEquipment> record = As<InventoryItemEquipment>(&added);
  const auto data = record ? Facade::TryGetItem<EquipmentData>(record->DataGuid.Value()) : nullptr;
  if (!data || data->ItemCategory().Is(ItemCategory::Jewelry)) return;

  // Taking the lambda itself by value (`this auto`) copies its captures into the coroutine.
  // Otherwise they would die with `equipOnce` when AutoEquip returns, before the next frame.
  const auto equipOnce = [record, data](this auto, PlayerEquipment& self) -> Task<> {
    co_await Wait::NextFrame(&self);
    // The item may have been removed from the inventory during the wait.
    if (!record || !record->Parent()) co_return;
    const auto item = StoreItemAsInventoryItem::GetOrCreate(record.Get());
    if (IsForErrand(*item)) co_return;
    auto& wasGiven =
        self.CharacterStorage().Progress.ObjectStates[fmt::format("auto-equipped-{}", SlotNameFor(*data))].State;
    if (wasGiven) co_return;
    // Set even if the item isn't equipped below, for instance because the slot is occupied, so
    // later pieces for this slot name are left to the player. Errand items return earlier and
    // don't use up this chance.
    wasGiven = true;
    if (!*item->IsEquipped()) self.Equip(item, false);
  };
  equipOnce(*this).Detach();
}

void PlayerEquipment::CheckCurse(IEquipmentSlot& slot) {
  using enum InventoryItemTags;
  const auto item = slot.Item();
  // WatchSlots calls this for changes in all twelve slots, and a changed slot may be empty.
  if (!item || !CursesWearer(*item)) return;
  if (!IsPromised(*item))  // the merchant's order is over
    for (auto mark : {QuestGuid, MerchantOrderGuid}) item->RemoveTag(mark);
  if (auto isCursed = item->IsCursed()) *isCursed = true;
}

void PlayerEquipment::Salvage(std::vector<Ptr<IInventoryItem>> items) {
  EquipmentCollection& owned = CharacterStorage().Inventory.Equipment;
  std::vector<Reward> rewards;
  int count = 0;
  for (auto& item : items) {
    // Also skips an item that is listed twice, since the first pass has removed it from the
    // inventory.
    if (!owned.TryGetItem(item->Guid())) continue;
    // Taken off first, so that no slot is left with an item that the inventory no longer has.
    Deequip(*item);
    owned.Remove(item->Guid());
    const auto data = item->Data<EquipmentData>();
    if (!data) continue;
    for (auto& [resource, needed] : data->RepairResources())
      if (const int amount = SalvagedCount(needed); amount > 0) rewards.emplace_back(resource, amount);
    std::ranges::copy(data->AdditionalDismantleRewards(), std::back_inserter(rewards));
    ++count;
  }
  if (count == 0) return;
  if (const auto achievement = Assets::Load<AchievementIdData>(SalvageAchievement).Result();
      achievement && Facade::AchievementsProvider)
    Facade::AchievementsProvider->Increment(achievement->ApiId(), count).Detach();
  if (rewards.empty()) TellHero("salvage-nothing");
  Facade::RewardsReceiver->ReceiveWithConfirmationWindow(std::move(rewards)).Detach();
}
