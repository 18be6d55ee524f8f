// The player's choice of which loot is shown on the ground. It lies in the shared settings, so all heroes have one.
#pragma once
#include <array>
#include <optional>

#include "game/items/definitions/item_category.hpp"
#include "game/save/schema/settings/loot_settings.hpp"

class IInventoryItem;
class ItemStyle;

namespace LootFilter {
inline constexpr std::array Categories{ItemCategory::Weapon,      ItemCategory::Armour,    ItemCategory::Jewelry,
                                       ItemCategory::Consumables, ItemCategory::Component, ItemCategory::Schema};

std::optional<ItemCategory> CategoryOf(ItemCategory itemCategory);  // none for what is never hidden
bool IsLocked(Ref<ItemStyle> rarity);                               // unique and above: stars don't hide it
bool IsLocked(int grade);                                           // more than four stars
bool IsRare(const IInventoryItem& item);                            // by either

LootFilterCategory& FiltersOf(ItemCategory category);
ObservableProperty<bool>& Enabled(ItemCategory category, const ItemStyle& rarity);
ObservableProperty<bool>& Enabled(ItemCategory category, int grade);
}  // namespace LootFilter
