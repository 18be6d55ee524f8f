// The flags of an item as plain values. A flag that the item doesn't have counts as off.
#pragma once
#include <optional>

#include "game/items/definitions/item_rarity.hpp"
#include "game/items/views/i_inventory_item.hpp"

namespace ItemFlags {

inline bool IsOn(const IInventoryItem::Property<bool>& flag) { return flag && flag->Value(); }
inline bool IsEquipped(const IInventoryItem& item) { return IsOn(item.IsEquipped()); }
inline bool IsLocked(const IInventoryItem& item) { return IsOn(item.IsLockedInTheInventory()); }
inline bool IsCursed(const IInventoryItem& item) { return IsOn(item.IsCursed()); }

inline std::optional<int> StarsOf(const IInventoryItem& item) {  // nullopt without a rarity
  const auto data = item.Data();
  return data && data->Rarity() ? std::optional(data->Rarity()->StarsCount()) : std::nullopt;
}

}  // namespace ItemFlags
