// Which items may be salvaged, and which of them only after a question.
#pragma once

class IInventoryItem;

namespace SalvageRules {
bool IsSalvageKind(const IInventoryItem& item);
bool IsSalvageFilterItem(IInventoryItem& item);                // only equipment can be filtered
bool ValidateSalvageInteractable(const IInventoryItem& item);  // of a salvage kind; neither worn, locked nor promised
bool IsValuable(const IInventoryItem& item);
bool CanAutoSalvage(const IInventoryItem& item);  // it may be picked automatically
}  // namespace SalvageRules
