// Registers which views of items are shared, for code that caches an object for each shared view.
#pragma once
#include "engine/core/ref.hpp"

class IInventoryItem;

namespace CacheUtils {
void RegisterAsCached(IInventoryItem& item);
bool IsPersistentOrCached(Ref<IInventoryItem> item);
void ClearCache();  // clears only this list, not the views

// Forgets every shared view of stored items, currencies and points. Called whenever the gameplay scene is loaded.
void ClearAllItemViews();
}  // namespace CacheUtils
