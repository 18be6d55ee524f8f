// Long texts, whose pages are the entries "KEY Page 1", "KEY Page 2" and so on.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"

namespace LocalizedPages {
Name PageKey(Name key, int page);
std::vector<Name> PageKeys(Name table, Name key);       // up to the first number that is missing
LocString Page(const LocString& source, Name entry);    // with the values of the source
std::vector<LocString> Resolve(const LocString& text);  // the text itself if it has no pages
}  // namespace LocalizedPages
