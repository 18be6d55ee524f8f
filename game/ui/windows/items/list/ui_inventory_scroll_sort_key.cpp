/*
 * Works out an item's sort values once, when its key is made, so that operator< compares only
 * stored fields. Index comes last, so two keys of one gathering never tie and an unstable sort
 * still gives a fixed order.
 */
#include "game/ui/windows/items/list/ui_inventory_scroll_sort_key.hpp"

#include <algorithm>
#include <cctype>
#include <tuple>

#include "game/items/crafting/resource_item.hpp"
#include "game/items/definitions/currency_as_item_data.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/usable/consumable_item.hpp"
#include "game/ui/windows/items/item_flags.hpp"

// The initialisers read Item, since the parameter has been moved from; Item must therefore stay
// the first field. An item without stars gets -1 and comes after one with 0.
UIInventoryScroll::SortKey::SortKey(Ptr<IInventoryItem> item, int index, bool orderByName)
    : Item(std::move(item)),
      Index(index),
      IsCurrency(Item->Currency() || Item->Data<CurrencyAsItemData>() ||
                 Item->ItemCategory().Is(ItemCategory::Currency)),
      IsEquipped(ItemFlags::IsEquipped(*Item)),
      IsLocked(ItemFlags::IsLocked(*Item)),
      Stars(ItemFlags::StarsOf(*Item).value_or(-1)),
      CategoryIndex(Item->ItemCategory().Index()) {
  const auto data = Item->Data();
  // Without a definition the flags stay false, which puts the item behind the other kinds in its
  // group.
  if (!data) return;
  IsEquipment = bool(data.As<EquipmentData>());
  IsNotConsumable = !data.As<ConsumableItem>();
  IsNotResource = !data.As<ResourceItem>();
  IsNotComponent = data->ItemCategory().IsNot(ItemCategory::Component);
  SortingOrder = data->SortingOrder();
  if (orderByName) Name = data->AssetName();
}

bool UIInventoryScroll::SortKey::operator<(const SortKey& other) const {
  // False sorts before true, so a flag is negated where its items come first; 5 stars become -5
  // and precede 3.
  auto rank = [](const SortKey& key) {
    return std::tuple(key.IsCurrency, !key.IsEquipped, !key.IsLocked, !key.IsEquipment, !key.IsNotConsumable,
                      !key.IsNotResource, !key.IsNotComponent, -key.Stars, key.CategoryIndex, key.SortingOrder);
  };
  if (const auto order = rank(*this) <=> rank(other); order != 0) return order < 0;
  // Ignores case, so "Axe" and "axe" tie and Index decides. The characters are unsigned because
  // tolower is undefined for most negative values.
  const auto byName = std::lexicographical_compare_three_way(
      Name.begin(), Name.end(), other.Name.begin(), other.Name.end(),
      [](unsigned char x, unsigned char y) { return std::tolower(x) <=> std::tolower(y); });
  return byName != 0 ? byName < 0 : Index < other.Index;
}
