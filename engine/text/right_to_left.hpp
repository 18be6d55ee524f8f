// Languages that are written from right to left. Their texts stay in the order in which they are read: labels turn
// them.
#pragma once
#include <string>
#include <string_view>

namespace RightToLeft {
bool HasLetters(std::string_view text);      // Hebrew or Arabic ones
std::string ToFarsi(std::string_view text);  // with Farsi's own yeh and kaf in place of the Arabic ones
}  // namespace RightToLeft
