// Plain answers about an item, for those to whom a flag that it lacks is one that is off.
#pragma once
#include <optional>

#include "game/items/definitions/item_rarity.hpp"
#include "game/items/views/i_inventory_item.hpp"

namespace ItemFlags {

inline bool IsOn(const IInventoryItem::Property<bool>& flag) { return flag && flag->Value(); }
inline bool IsEquipped(const IInventoryItem& item) { return IsOn(item.IsEquipped()); }
inline bool IsLocked(const IInventoryItem& item) { return IsOn(item.IsLockedInTheInventory()); }
inline bool IsCursed(const IInventoryItem& item) { return IsOn(item.IsCursed()); }

inline std::optional<int> StarsOf(const IInventoryItem& item) {  // none without a rarity
  const auto data = item.Data();
  return data && data->Rarity() ? std::optional(data->Rarity()->StarsCount()) : std::nullopt;
}

}  // namespace ItemFlags
