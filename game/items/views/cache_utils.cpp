/*
 * Keeps the list of item views that are shared, and resets all such views together. View classes
 * register what they cache, and other code asks IsPersistentOrCached.
 */
#include "game/items/views/cache_utils.hpp"

#include <unordered_set>

#include "engine/core/start_up.hpp"
#include "game/items/views/currency_as_inventory_item.hpp"
#include "game/items/views/free_points_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"

namespace {
std::unordered_set<Ref<IInventoryItem>> cached;  // only looked up, never iterated
}

START_UP(ResetStatics, &CacheUtils::ClearAllItemViews);

void CacheUtils::RegisterAsCached(IInventoryItem& item) { cached.insert(&item); }
bool CacheUtils::IsPersistentOrCached(Ref<IInventoryItem> item) { return cached.contains(item); }
void CacheUtils::ClearCache() { cached.clear(); }

// A new class of shared views must be added here, or its views would outlive the reset while
// missing from the list.
void CacheUtils::ClearAllItemViews() {
  StoreItemAsInventoryItem::ClearCache();
  CurrencyAsInventoryItem::ClearCache();
  FreeExperienceAsInventoryItem::ClearCache();
  FreeMasteryPointsAsInventoryItem::ClearCache();
  FreeStatPointsAsInventoryItem::ClearCache();
  ClearCache();
}
