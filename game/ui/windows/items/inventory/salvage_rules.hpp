// Which items may be taken apart, and before which of them the player is asked.
#pragma once

class IInventoryItem;

namespace SalvageRules {
bool IsSalvageKind(const IInventoryItem& item);
bool IsSalvageFilterItem(IInventoryItem& item);                // the filter knows equipment alone
bool ValidateSalvageInteractable(const IInventoryItem& item);  // it can be picked: neither worn, locked nor promised
bool IsValuable(const IInventoryItem& item);
bool CanAutoSalvage(const IInventoryItem& item);  // a filter picks it by itself
}  // namespace SalvageRules
