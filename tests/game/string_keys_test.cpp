#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "engine/localisation/localisation.hpp"

namespace fs = std::filesystem;

namespace {
void ForEachMatch(const std::string& folder, const std::regex& wanted,
                  const std::function<void(const std::smatch&, const std::string& file)>& visit) {
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    std::stringstream source;
    source << std::ifstream(entry.path()).rdbuf();
    const std::string text = source.str();
    for (std::sregex_iterator found(text.begin(), text.end(), wanted), end; found != end; ++found)
      visit(*found, entry.path().string());
  }
}
}  // namespace

// Texts that code names where it is written. Those that it puts together are told by the log when they are shown, and
// those in the content by the content check.
TEST(StringKeysTest, EveryTextThatCodeNamesIsThere) {
  Localisation::Load("content/strings");
  const std::regex named(R"re(LocString(?:\s+\w+)?\s*[({]\s*"([^"]+)",\s*"([^"]+)")re");
  ForEachMatch("game", named, [](const std::smatch& found, const std::string& file) {
    EXPECT_TRUE(Localisation::Text(Name(found[1].str()), Name(found[2].str())))
        << file << " names " << found[1] << "/" << found[2];
  });
}

// The words that powers say in a fight: constants, many of which show themselves in rare moments only.
TEST(StringKeysTest, EveryWordOfAPowerIsThere) {
  Localisation::Load("content/strings");
  int count = 0;
  ForEachMatch("game/mechanics", std::regex(R"re(Popup\w*Key = "([^"]+)")re"),
               [&](const std::smatch& found, const std::string& file) {
                 EXPECT_TRUE(Localisation::Text("Master", Name(found[1].str()))) << file << " says " << found[1];
                 ++count;
               });
  EXPECT_GT(count, 0);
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
