// Texts that a language lacks although `locales.json` calls it complete: players would read them in English.
#pragma once
#include <fmt/format.h>

#include <filesystem>

#include "engine/assets/content_check.hpp"
#include "engine/localisation/localisation.hpp"

namespace Untranslated {
inline std::set<std::string> Tables(const std::filesystem::path& folder) {
  std::set<std::string> tables;
  for (auto& file : std::filesystem::directory_iterator(folder)) {
    const std::string name = file.path().filename().string();
    tables.insert(name.substr(0, name.find('.')));
  }
  return tables;
}

inline void Check(const std::filesystem::path& strings, ContentCheck& check) {
  const Locale& original = *Localisation::Locales().front();
  for (const std::string& table : Tables(strings / original.Code))
    for (auto& locale : Localisation::Locales()) {
      if (!locale->IsComplete) continue;
      const auto translated = Localisation::Entries(Name(table), *locale);
      const std::set<Name> has(translated.begin(), translated.end());
      for (Name entry : Localisation::Entries(Name(table), original))
        if (!has.contains(entry))
          check.Problems.push_back(
              fmt::format("strings/{}: lacks \"{}/{}\", and is called complete", locale->Code, table, entry.Text()));
    }
}
}  // namespace Untranslated
