/*
 * Looks up and classifies the loot filter switches. The switches are kept in the settings of the
 * shared storage, first by category GUID, then by rarity GUID or grade. Both Enabled overloads
 * return a reference into those settings, so setting the property changes the stored filter
 * itself.
 */
#include "game/economy/loot_filter.hpp"

#include "game/app/facade.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/save/schema/storage.hpp"

// Returns the first match in the order of Categories, so that order decides when several match;
// nullopt means no filter category covers the item.
std::optional<ItemCategory> LootFilter::CategoryOf(ItemCategory itemCategory) {
  for (ItemCategory category : Categories)
    if (itemCategory.Is(category)) return category;
  return {};
}

bool LootFilter::IsLocked(Ref<ItemStyle> rarity) {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  return rarity == styles.Unique() || rarity == styles.Mythic() || rarity == styles.Legendary();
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
