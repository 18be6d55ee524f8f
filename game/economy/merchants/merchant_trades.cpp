// Eight trades. Each pays the full price for what it knows, and a quarter for all else that it takes.
#include "engine/data/types.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/economy/merchants/merchant_data_sell.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/usable/dye_bottle.hpp"
#include "game/items/usable/respec_potions.hpp"
#include "game/items/views/i_inventory_item.hpp"

namespace {
using Item = const IInventoryItem&;

bool IsArmour(Item item) { return bool(item.Data<ArmourData>()); }
bool IsRing(Item item) { return bool(item.Data<RingData>()); }
// Four unrelated data types count as remedies; having one of them is enough.
bool IsRemedy(Item item) {
  return item.Data<HealPotionData>() || item.Data<RespecPotion>() || item.Data<MasteryRespecPotion>() ||
         item.Data<DyeBottle>();
}
// False for a thing that isn't a weapon. A weapon needs to match just one of the kinds.
bool IsWeapon(Item item, std::initializer_list<ItemCategory> kinds) {
  const auto weapon = item.Data<WeaponData>();
  return weapon && std::ranges::any_of(kinds, [&](ItemCategory kind) { return weapon->ItemCategory().Is(kind); });
}
bool IsMagic(Item item) { return IsWeapon(item, {ItemCategory::Staff, ItemCategory::Wand}); }
bool IsForHunting(Item item) { return IsWeapon(item, {ItemCategory::Bow, ItemCategory::Spear}); }
// Any weapon that is neither staff nor wand is plain, so bows and spears are too.
bool IsPlainWeapon(Item item) { return item.Data<WeaponData>() && !IsMagic(item); }
}  // namespace

// Adds a preference to the base class: FilterItems decides whether an item is taken, Knows at
// which rate it is paid. A trade that overrides just Knows still takes all equipment.
class MerchantTrade : public MerchantDataSell {
 public:
  int GetSellPriceFor(Ref<IInventoryItem> item) const override {
    constexpr float ForStrangeThings = 0.25f;
    const int price = MerchantDataSell::GetSellPriceFor(item);
    // Null must not reach Knows, which takes a reference; its price is already 0. An unknown thing
    // with a base price of 100 brings 25.
    return item && !Knows(*item) ? RoundToInt(float(price) * ForStrangeThings) : price;
  }

 protected:
  virtual bool Knows(const IInventoryItem& item) const = 0;
};

// Pays in full for bows and spears as well, since they count as plain weapons.
struct MerchantDataSell_Blacksmith : MerchantTrade {
  bool Knows(Item item) const override { return IsArmour(item) || IsPlainWeapon(item); }
};
// Takes nothing but what he knows, so the quarter price doesn't arise for things that pass his
// filter.
struct MerchantDataSell_Herbalist : MerchantTrade {
  bool FilterItems(Item item) const override { return IsRemedy(item); }
  bool Knows(Item item) const override { return IsRemedy(item); }
};
// Armour, rings and other weapons that pass the inherited filter bring a quarter.
struct MerchantDataSell_HuntingEquipment : MerchantTrade {
  bool Knows(Item item) const override { return IsForHunting(item); }
};
struct MerchantDataSell_Mage : MerchantTrade {
  bool Knows(Item item) const override { return IsMagic(item) || IsRing(item); }
};
// Trades just like the mage, but is a type of its own, registered under its own name.
struct MerchantDataSell_Naukrat : MerchantDataSell_Mage {};
// Widens both rules of the blacksmith together: if the filter let remedies in but Knows didn't
// include them, they would bring a quarter.
struct MerchantDataSell_Phlion : MerchantDataSell_Blacksmith {
  bool FilterItems(Item item) const override { return MerchantTrade::FilterItems(item) || IsRemedy(item); }
  bool Knows(Item item) const override { return MerchantDataSell_Blacksmith::Knows(item) || IsRemedy(item); }
};
struct MerchantDataSell_TreasureSeeker : MerchantTrade {
  bool Knows(Item item) const override { return IsRing(item); }
};
// Unlike the blacksmith, he doesn't know bows and spears: a spear with a base price of 40 brings
// 10 here and 40 there.
struct MerchantDataSell_WarriorEquipment : MerchantTrade {
  bool Knows(Item item) const override { return IsArmour(item) || (IsPlainWeapon(item) && !IsForHunting(item)); }
};

// The trades add no fields, so their data is described by MerchantDataSell::Describe.
// MerchantTrade is abstract and isn't registered.
REGISTER_TYPE(MerchantDataSell_Blacksmith);
REGISTER_TYPE(MerchantDataSell_Herbalist);
REGISTER_TYPE(MerchantDataSell_HuntingEquipment);
REGISTER_TYPE(MerchantDataSell_Mage);
REGISTER_TYPE(MerchantDataSell_Naukrat);
REGISTER_TYPE(MerchantDataSell_Phlion);
REGISTER_TYPE(MerchantDataSell_TreasureSeeker);
REGISTER_TYPE(MerchantDataSell_WarriorEquipment);
