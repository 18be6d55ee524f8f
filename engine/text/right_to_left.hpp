// Languages that are written from right to left. Their texts are stored in the order in which they are read; labels
// arrange them for display.
#pragma once
#include <string>
#include <string_view>

namespace RightToLeft {
bool HasLetters(std::string_view text);      // whether the text has Hebrew or Arabic letters
std::string ToFarsi(std::string_view text);  // replaces the Arabic letters yeh and kaf by those of Farsi
}  // namespace RightToLeft
