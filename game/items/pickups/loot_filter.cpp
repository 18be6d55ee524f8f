#include "game/items/pickups/loot_filter.hpp"

#include "game/items/definitions/item_rarity.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

std::optional<ItemCategory> LootFilter::CategoryOf(ItemCategory itemCategory) {
  for (ItemCategory category : Categories)
    if (itemCategory.Is(category)) return category;
  return {};
}

bool LootFilter::IsLocked(Ref<ItemStyle> rarity) {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  return rarity == styles.Unique() || rarity == styles.Mythic() || rarity == styles.Legendary();
}

bool LootFilter::IsLocked(int grade) {
  constexpr int MostStarsOfCommon = 4;
  return grade > MostStarsOfCommon;
}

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
