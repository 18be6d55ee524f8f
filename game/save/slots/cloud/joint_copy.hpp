// The text of a cloud copy: its slot, and packed behind it, where older games don't look, other slots of that moment.
#pragma once
#include <string>
#include <string_view>

namespace JointCopy {
std::string Make(std::string slot, std::string_view otherSlots);  // both are JSON objects
std::string_view SlotIn(std::string_view copy);                   // for comparing it with another one
std::string OtherSlotsIn(std::string_view copy);                  // empty in a copy of an older game; throws if damaged
}  // namespace JointCopy
