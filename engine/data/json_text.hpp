// Positions in JSON texts, for messages and for tools that change one value and leave the rest as it was typed.
#pragma once
#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace JsonText {
using Step = std::variant<size_t, std::string>;  // an index in a list, or the name of a member

size_t FirstFault(std::string_view text);         // text.size() if it ends too early, npos if it is valid
size_t End(std::string_view text, size_t value);  // the end of the value that begins there; npos if it is no JSON
size_t Find(std::string_view text, std::span<const Step> path);  // where the value begins; npos if it isn't there
std::string LineAndColumn(std::string_view text, size_t place);  // "line 3, column 14"
}  // namespace JsonText
