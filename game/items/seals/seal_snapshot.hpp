// Stores an item's modifiers and corruption as a text, and restores them from it. Saves contain such texts.
#pragma once
#include <string>
#include <string_view>

class IInventoryItem;

namespace SealSnapshot {
std::string Capture(const IInventoryItem& item);
void Restore(IInventoryItem& item, std::string_view snapshot);  // an empty or damaged snapshot changes nothing
}  // namespace SealSnapshot
