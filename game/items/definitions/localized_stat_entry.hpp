// The lines of an item's tooltip and of its list of sources.
#pragma once
#include <string_view>
#include <vector>

#include "engine/localisation/loc_string.hpp"

class IChargeableToolData;

enum class LocalizedStatEntryElements { Unset, LineDelimiter, SpaceDelimiter, LockedModifierIndicator };

// One line: a text, a marker such as a divider, or the charges of a tool.
struct LocalizedStatEntry {
  LocalizedStatEntry() = default;
  LocalizedStatEntry(LocString text) : LocalizedString(std::move(text)) {}
  LocalizedStatEntry(LocalizedStatEntryElements element) : Element(element) {}

  LocString LocalizedString;
  LocalizedStatEntryElements Element = LocalizedStatEntryElements::Unset;
  Ref<IChargeableToolData> ChargeableToolData;
};

using StatLines = std::vector<LocalizedStatEntry>;

template <class Lines> void Append(StatLines& to, const Lines& more) { to.insert(to.end(), more.begin(), more.end()); }

// An entry of the table "Master". The key may be composed at run time.
template <class... A> LocString MasterText(std::string_view entry, A&&... values) {
  return LocString("Master", Name(entry), std::forward<A>(values)...);
}
