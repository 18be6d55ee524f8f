#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "engine/localisation/localisation.hpp"

namespace fs = std::filesystem;

// Texts that code names where it is written. Those that it puts together are told by the log when they are shown, and
// those in the content by the content check.
TEST(StringKeysTest, EveryTextThatCodeNamesIsThere) {
  Localisation::Load("content/strings");
  const std::regex named(R"re(LocString(?:\s+\w+)?\s*[({]\s*"([^"]+)",\s*"([^"]+)")re");
  for (auto& entry : fs::recursive_directory_iterator("game")) {
    if (!entry.is_regular_file()) continue;
    std::stringstream source;
    source << std::ifstream(entry.path()).rdbuf();
    const std::string text = source.str();
    for (std::sregex_iterator found(text.begin(), text.end(), named), end; found != end; ++found)
      EXPECT_TRUE(Localisation::Text(Name((*found)[1].str()), Name((*found)[2].str())))
          << entry.path().string() << " names " << (*found)[1] << "/" << (*found)[2];
  }
}

// A translation that lost a place for a value, or invented one, shows nonsense in that language alone.
TEST(StringKeysTest, TranslationsHaveThePlacesOfTheOriginal) {
  Localisation::Load("content/strings");
  const std::regex place(R"(\{(\w+))");
  auto placesOf = [&](std::string_view text) {
    std::set<std::string> places;
    for (std::cregex_iterator found(text.data(), text.data() + text.size(), place), end; found != end; ++found)
      places.insert((*found)[1]);
    return places;
  };
  const Locale& original = *Localisation::Locales()[0];
  for (auto& file : fs::directory_iterator("content/strings/" + original.Code)) {
    const std::string name = file.path().filename().string();
    const Name table(std::string_view(name).substr(0, name.find('.')));
    for (auto& locale : Localisation::Locales())
      for (Name entry : Localisation::Entries(table, *locale)) {
        const auto first = Localisation::Text(table, entry, original);
        ASSERT_TRUE(first) << locale->Code << " has " << table.Text() << "/" << entry.Text() << ", the original hasn't";
        EXPECT_EQ(placesOf(*Localisation::Text(table, entry, *locale)), placesOf(*first))
            << locale->Code << " " << entry.Text();
      }
  }
}
