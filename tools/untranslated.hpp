// Finds texts that a language lacks although `locales.json` calls it complete: players would read them in English. Also
// finds texts whose placeholders differ from those of the English text, or whose braces don't match.
#pragma once
#include <fmt/format.h>

#include <filesystem>

#include "engine/assets/content_check.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/localisation/text_template.hpp"

namespace Untranslated {
inline std::set<std::string> Tables(const std::filesystem::path& folder) {
  std::set<std::string> tables;
  for (auto& file : std::filesystem::directory_iterator(folder)) {
    const std::string name = file.path().filename().string();
    tables.insert(name.substr(0, name.find('.')));
  }
  return tables;
}

// Returns the names of all placeholders in the text, even nested ones; nullopt if the braces don't match.
inline std::optional<std::set<std::string>> Values(std::string_view text) {
  std::set<std::string> names;
  std::string unused;
  const auto note = [&](this auto& self, std::string_view name, std::string_view pattern) -> bool {
    names.emplace(name);
    return TextTemplate::Fill(unused, pattern, self);
  };
  if (!TextTemplate::Fill(unused, text, note)) return std::nullopt;
  return names;
}

inline void Check(const std::filesystem::path& strings, ContentCheck& check) {
  for (auto& entry : std::filesystem::directory_iterator(strings))
    if (const std::string name = entry.path().filename().string(); !entry.is_directory() && name != "locales.json")
      check.Problems.push_back(fmt::format("strings/{} belongs to no language: the English texts are in strings/{}",
                                           name, Localisation::Locales().front()->Code));
  const Locale& original = *Localisation::Locales().front();
  for (const std::string& table : Tables(strings / original.Code))
    for (auto& locale : Localisation::Locales()) {
      const auto entries = Localisation::Entries(Name(table), *locale);
      const std::set<Name> has(entries.begin(), entries.end());
      const auto tell = [&](std::string_view what, Name entry) {
        check.Problems.push_back(fmt::format("strings/{}: {} \"{}/{}\"", locale->Code, what, table, entry.Text()));
      };
      for (Name entry : Localisation::Entries(Name(table), original)) {
        if (!has.contains(entry)) {
          if (locale->IsComplete) tell("is called complete, and lacks", entry);
          continue;
        }
        const auto values = Values(*Localisation::Text(Name(table), entry, *locale));
        if (!values)
          tell("the braces don't match in", entry);
        else if (values != Values(*Localisation::Text(Name(table), entry, original)))
          tell("other values than in English are asked for in", entry);
      }
    }
}
}  // namespace Untranslated
