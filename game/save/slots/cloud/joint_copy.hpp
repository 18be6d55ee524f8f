// The text of a cloud copy: the JSON of its slot, with the compressed state of the other slots in an extra member that
// earlier versions of the game ignore.
#pragma once
#include <string>
#include <string_view>

namespace JointCopy {
std::string Make(std::string slot, std::string_view otherSlots);  // both are JSON objects
std::string_view SlotIn(std::string_view copy);                   // for comparing: the slot without its last brace
std::string OtherSlotsIn(std::string_view copy);  // empty if an older game made the copy; throws if damaged
}  // namespace JointCopy
