/*
 * Works on the on/off switches that decide which loot is hidden. They lie in the shared settings,
 * one set for each category, keyed by the GUID of a rarity or by a number of stars. Both Enabled
 * overloads lead through FiltersOf to one stored switch. Options gathers pointers to the switches
 * of a category, and the code that counts disabled ones or turns all on works through these
 * pointers.
 */
#include "game/items/pickups/loot_filter.hpp"

#include <algorithm>

#include "game/items/definitions/item_rarity.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

std::array<Ref<ItemStyle>, 6> LootFilter::Rarities() {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  return {styles.Normal(), styles.Magic(), styles.Rare(), styles.Unique(), styles.Mythic(), styles.Legendary()};
}

// The first match in the order of Categories wins, so an item falls under one set of switches at
// most.
std::optional<ItemCategory> LootFilter::CategoryOf(ItemCategory itemCategory) {
  for (ItemCategory category : Categories)
    if (itemCategory.Is(category)) return category;
  return {};
}

bool LootFilter::IsLocked(Ref<ItemStyle> rarity) {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  return rarity == styles.Unique() || rarity == styles.Mythic() || rarity == styles.Legendary();
}

// Of the Grades, only 5 is above the limit; 4 stars can still be hidden.
bool LootFilter::IsLocked(int grade) {
  constexpr int MostStarsOfCommon = 4;
  return grade > MostStarsOfCommon;
}

// Either the style or the stars are enough. An item without data or without a rarity is judged by
// its style alone.
bool LootFilter::IsRare(const IInventoryItem& item) {
  const auto data = item.Data();
  return IsLocked(item.ItemStyle()) || (data && data->Rarity() && IsLocked(data->Rarity()->StarsCount()));
}

LootFilterCategory& LootFilter::FiltersOf(ItemCategory category) {
  return Facade::Storage->SharedStorage->Settings.LootFilters[category.Guid()];
}

ObservableProperty<bool>& LootFilter::Enabled(ItemCategory category, const ItemStyle& rarity) {
  return FiltersOf(category).RarityFilters[rarity.Guid()].Enabled;
}

ObservableProperty<bool>& LootFilter::Enabled(ItemCategory category, int grade) {
  return FiltersOf(category).StarFilters[grade].Enabled;
}

// Holds 6 rarities and then 5 grades, so 11 pointers. They point at the stored switches, not at
// copies, so writing through them changes the settings.
LootFilter::OptionList LootFilter::Options(ItemCategory category) {
  OptionList options;
  for (auto rarity : Rarities()) options.push_back(&Enabled(category, *rarity));
  for (int grade : Grades) options.push_back(&Enabled(category, grade));
  return options;
}

LootFilter::OptionList LootFilter::AllOptions() {
  OptionList all;
  for (ItemCategory category : Categories)
    for (auto* option : Options(category)) all.push_back(option);
  return all;
}

int LootFilter::DisabledCount(ItemCategory category) {
  return int(std::ranges::count_if(Options(category), [](auto* option) { return !option->Value(); }));
}

bool LootFilter::HasDisabled() {
  return std::ranges::any_of(Categories, [](ItemCategory category) { return DisabledCount(category) > 0; });
}

// Counts a rarity or grade once, however many categories have it on: if normal is on for weapons
// and armour, it adds 1. The result is thus between 0 and 11.
int LootFilter::EnabledCount() {
  auto isOnSomewhere = [](const auto& value) {
    return std::ranges::any_of(Categories, [&](ItemCategory category) { return Enabled(category, value).Value(); });
  };
  const auto rarities = std::ranges::count_if(Rarities(), [&](auto rarity) { return isOnSomewhere(*rarity); });
  return int(rarities + std::ranges::count_if(Grades, isOnSomewhere));
}

void LootFilter::EnableAll() {
  for (auto* option : AllOptions()) *option = true;
}
