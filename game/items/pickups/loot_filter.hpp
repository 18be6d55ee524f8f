// The player's choice of which loot on the ground glows and is offered to the hero. It lies in the shared settings, so
// it applies to all heroes.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "game/items/definitions/item_category.hpp"
#include "game/save/schema/settings/loot_settings.hpp"

class IInventoryItem;
class ItemStyle;

namespace LootFilter {
inline constexpr std::array Categories{ItemCategory::Weapon,      ItemCategory::Armour,    ItemCategory::Jewelry,
                                       ItemCategory::Consumables, ItemCategory::Component, ItemCategory::Schema};
inline constexpr std::array Grades{5, 4, 3, 2, 1};
std::array<Ref<ItemStyle>, 6> Rarities();  // from normal to legendary

std::optional<ItemCategory> CategoryOf(ItemCategory itemCategory);  // nullopt for what is never hidden
bool IsLocked(Ref<ItemStyle> rarity);                               // unique and above: the player can't hide it
bool IsLocked(int grade);                                           // the same for more than four stars
bool IsRare(const IInventoryItem& item);                            // unique and above, or more than four stars

LootFilterCategory& FiltersOf(ItemCategory category);
ObservableProperty<bool>& Enabled(ItemCategory category, const ItemStyle& rarity);
ObservableProperty<bool>& Enabled(ItemCategory category, int grade);

using OptionList = std::vector<ObservableProperty<bool>*>;
OptionList Options(ItemCategory category);  // those of its rarities, then those of its grades
OptionList AllOptions();

int DisabledCount(ItemCategory category);
bool HasDisabled();
int EnabledCount();  // of the rarities and grades that are on in at least one category
void EnableAll();
}  // namespace LootFilter
