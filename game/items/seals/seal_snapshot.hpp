// The modifiers and the corruption of an item as a text, to which it can be put back. Saves hold such texts.
#pragma once
#include <string>
#include <string_view>

class IInventoryItem;

namespace SealSnapshot {
std::string Capture(const IInventoryItem& item);
void Restore(IInventoryItem& item, std::string_view snapshot);  // an empty or a damaged one changes nothing
}  // namespace SealSnapshot
