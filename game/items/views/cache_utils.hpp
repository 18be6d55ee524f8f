// The views that many share, for whoever keeps something for each of them.
#pragma once
#include "engine/core/ref.hpp"

class IInventoryItem;

namespace CacheUtils {
void RegisterAsCached(IInventoryItem& item);
bool IsPersistentOrCached(Ref<IInventoryItem> item);
void ClearCache();  // of this set alone

// Forgets every shared view of stored items, currencies and points: whenever another hero or mode is entered.
void ClearAllItemViews();
}  // namespace CacheUtils
