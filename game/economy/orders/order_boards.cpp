// What merchants ask for, trade by trade.
#include <algorithm>

#include "engine/data/types.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/definitions/stackable_item.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/services/facade.hpp"

namespace {
using Pool = std::vector<Ptr<ItemData>>;
using Recipes = std::vector<OrderRecipe>;

// The pool keeps the order of Facade::Items. Orders are made again from a seed, so a change of
// that order can change today's boards.
template <class F> Pool ItemsThat(F fits) {
  Pool pool;
  for (auto& item : Facade::Items)
    if (fits(item)) pool.push_back(item);
  return pool;
}
template <class F> Pool Droppable(F fits) {
  // Asks about chests first, so fits sees only items that a chest can give.
  return ItemsThat([&](auto& item) { return item->CanDropFromChest() && fits(item); });
}

bool IsWeapon(const Ptr<ItemData>& item, std::initializer_list<ItemCategory> kinds) {
  // One matching kind is enough, but the item must also be WeaponData: a category alone doesn't
  // make it a weapon.
  return item.As<WeaponData>() &&
         std::ranges::any_of(kinds, [&](ItemCategory kind) { return item->ItemCategory().Is(kind); });
}
bool IsRing(const Ptr<ItemData>& item) { return bool(item.As<RingData>()); }
bool IsMagic(const Ptr<ItemData>& item) { return IsWeapon(item, {ItemCategory::Wand, ItemCategory::Staff}); }

Pool ProvideRings() { return Droppable(&IsRing); }
Pool ProvidePotions() {
  return Droppable([](auto& item) { return bool(item.template As<HealPotionData>()); });
}
Pool ProvideAvailableRareItems(Ref<ItemStyle> style) {
  // Doesn't ask whether a chest can give the item, unlike the other pools. It compares only the
  // style that is fixed in the item's data.
  return ItemsThat([&](auto& item) { return item.template As<EquipmentData>() && item->StyleOverride() == style; });
}

// Such orders name no item, style or modifiers, and at most one kind of damage.
MerchantOrderGenerationConfig SimpleItems(RangedFloat additionalPrice) {
  return {.ItemData = nullptr,
          .Style = nullptr,
          .RarityStarsPlus = true,
          .Damages = 1,
          .Modifiers = 0,
          .AdditionalPrice = additionalPrice};
}
MerchantOrderGenerationConfig HighItems(Ref<ItemStyle> style, float stars, bool orMore) {
  // Damages and Modifiers aren't named here, so they keep the defaults of the config.
  return {.ItemData = nullptr, .Style = style, .RarityStars = stars, .RarityStarsPlus = orMore, .AdditionalPrice = 0};
}
}  // namespace

// A trade gives only its pool. SlotRecipes is final, so all trades built on this class have the
// same nine slots.
class MerchantDataOrders_Equipment : public MerchantDataOrders {
 protected:
  virtual Pool ProvideAvailableItems() const = 0;
  Recipes SlotRecipes() const final {
    const Pool pool = ProvideAvailableItems();
    // Slots 0 to 2 ask for simple things and add 150 to 1200 to the price; resize then fills only
    // slots 3 to 8, with the default config. The place in the list is the slot's number in the
    // save, so moving recipes gives the progress of one order to another.
    Recipes recipes(3, {OrderRecipe::Equipment, pool, SimpleItems({150, 1200})});
    recipes.resize(9, {OrderRecipe::Equipment, pool});
    return recipes;
  }
};

struct MerchantDataOrders_Blacksmith : MerchantDataOrders_Equipment {
  Pool ProvideAvailableItems() const override {
    // Takes all droppable equipment but wands and staffs, so it shares many items with the boards
    // for hunting and warriors.
    return Droppable([](auto& item) { return item.template As<EquipmentData>() && !IsMagic(item); });
  }
};
struct MerchantDataOrders_Hunting : MerchantDataOrders_Equipment {
  Pool ProvideAvailableItems() const override {
    return Droppable([](auto& item) {
      return IsWeapon(item, {ItemCategory::Bow, ItemCategory::Spear, ItemCategory::Dagger});
    });
  }
};
struct MerchantDataOrders_Mage : MerchantDataOrders_Equipment {
  Pool ProvideAvailableItems() const override {
    return Droppable([](auto& item) { return IsMagic(item) || IsRing(item); });
  }
};
struct MerchantDataOrders_Warrior : MerchantDataOrders_Equipment {
  Pool ProvideAvailableItems() const override {
    return Droppable([](auto& item) {
      // Is may hold for more than one category of an item. The second test takes out daggers that
      // also pass as one of the first kinds; those belong to the hunting board.
      return item.template As<ArmourData>() ||
             (IsWeapon(item, {ItemCategory::Sword, ItemCategory::Axe, ItemCategory::Mace, ItemCategory::Shield}) &&
              !IsWeapon(item, {ItemCategory::Dagger}));
    });
  }
};

class MerchantDataOrders_Herbalist : public MerchantDataOrders {
 public:
  void Describe(Fields& f) override {
    // Without this call the guid, the drop settings and the places on the map wouldn't be
    // described for this type.
    MerchantDataOrders::Describe(f);
    f("resourceOrders", _resourceOrders);
  }

 protected:
  Recipes SlotRecipes() const override {
    Recipes recipes(3, {OrderRecipe::Potion, ProvidePotions()});
    // Follow the three potions, so the first resource has slot 3. They need no pool, because
    // GenerateOrders rolls no item for this kind. Changing the order of the list in the data moves
    // the saved progress of today's slots.
    for (auto& wanted : _resourceOrders) recipes.push_back({.Kind = OrderRecipe::Resource, .Wanted = wanted});
    return recipes;
  }

 private:
  std::vector<ResourceOrder> _resourceOrders;
};

struct MerchantDataOrders_TreasureSeeker : MerchantDataOrders {
  Recipes SlotRecipes() const override {
    // Twelve slots in all: three simple rings without a bonus, six rings with the default config
    // and one order for each of three rare styles.
    Recipes recipes(3, {OrderRecipe::Ring, ProvideRings(), SimpleItems(0)});
    recipes.resize(9, {OrderRecipe::Ring, ProvideRings()});
    // These orders hide nothing in the world, since their things are too rare: the hero has one or not.
    const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
    // Unique and mythic things need three stars or more, legendary ones exactly five.
    // GenerateOrders still rolls an item for Fill, then drops it, so these orders can't be
    // accepted and don't count towards the limit of searches.
    for (const auto& config : {HighItems(styles.Unique(), 3, true), HighItems(styles.Mythic(), 3, true),
                               HighItems(styles.Legendary(), 5, false)})
      recipes.push_back({OrderRecipe::Equipment, ProvideAvailableRareItems(*config.Style), config, false});
    return recipes;
  }
};

// A new trade needs a line here, too. MerchantDataOrders_Equipment has none, since it only serves
// as a base.
REGISTER_TYPE(MerchantDataOrders_Blacksmith);
REGISTER_TYPE(MerchantDataOrders_Herbalist);
REGISTER_TYPE(MerchantDataOrders_Hunting);
REGISTER_TYPE(MerchantDataOrders_Mage);
REGISTER_TYPE(MerchantDataOrders_TreasureSeeker);
REGISTER_TYPE(MerchantDataOrders_Warrior);
