// The order of texts in a language's dictionaries.
#pragma once
#include <compare>
#include <string_view>

class Culture;

std::weak_ordering CompareIgnoringCase(std::string_view a, std::string_view b, const Culture& culture);
