// Long texts with several pages, which are the localisation entries "KEY Page 1", "KEY Page 2" and so on.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"

namespace LocalizedPages {
Name PageKey(Name key, int page);
std::vector<Name> PageKeys(Name table, Name key);       // ends at the first missing number
LocString Page(const LocString& source, Name entry);    // the text of `entry` with the arguments of `source`
std::vector<LocString> Resolve(const LocString& text);  // all pages, or the text itself if it has no pages
}  // namespace LocalizedPages
