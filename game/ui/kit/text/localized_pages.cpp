#include "game/ui/kit/text/localized_pages.hpp"

#include <fmt/format.h>

Name LocalizedPages::PageKey(Name key, int page) { return Name(fmt::format("{} Page {}", key.Text(), page)); }

std::vector<Name> LocalizedPages::PageKeys(Name table, Name key) {
  std::vector<Name> keys;
  if (!table || !key) return keys;
  for (int page = 1; Localisation::Text(table, PageKey(key, page)); ++page) keys.push_back(PageKey(key, page));
  return keys;
}

LocString LocalizedPages::Page(const LocString& source, Name entry) {
  LocString page = source;
  page.Entry = entry;
  return page;
}

std::vector<LocString> LocalizedPages::Resolve(const LocString& text) {
  std::vector<LocString> pages;
  for (Name key : PageKeys(text.Table, text.Entry)) pages.push_back(Page(text, key));
  if (pages.empty()) pages.push_back(text);
  return pages;
}
