#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "engine/core/utf8.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/text/font.hpp"
#include "engine/text/font_file.hpp"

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

// Checks the texts that code names as in `LocString("Master", "yes")`. If code names a text in another way, a missing
// one is logged when it is shown. The content check finds missing texts that content refers to.
TEST(StringKeysTest, EveryTextThatCodeNamesIsThere) {
  Localisation::Load("content/strings");
  const std::regex named(R"re(LocString(?:\s+\w+)?\s*[({]\s*"([^"]+)",\s*"([^"]+)")re");
  ForEachMatch("game", named, [](const std::smatch& found, const std::string& file) {
    EXPECT_TRUE(Localisation::Text(Name(found[1].str()), Name(found[2].str())))
        << file << " names " << found[1] << "/" << found[2];
  });
}

// Checks the words that powers show in a fight, if their keys are constants such as PopupKey. Many of these words are
// only shown in rare moments.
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

// A translation with a missing or an extra placeholder shows nonsense, but only in that language.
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

// A character that no font has would be drawn as a box.
TEST(StringKeysTest, EveryCharacterOfEveryLanguageHasAGlyph) {
  Localisation::Load("content/strings");
  std::vector<Ptr<Font>> fonts;
  for (auto& file : fs::directory_iterator("content/fonts"))
    if (file.path().extension() == ".otf" || file.path().extension() == ".ttf")
      fonts.push_back(Font::Open(file.path().string()));
  std::map<char32_t, std::string> missing;  // with the place where it is used
  for (auto& locale : Localisation::Locales())
    for (auto& file : fs::directory_iterator("content/strings/" + locale->Code)) {
      const std::string name = file.path().filename().string();
      const Name table(std::string_view(name).substr(0, name.find('.')));
      for (Name entry : Localisation::Entries(table, *locale)) {
        const std::string_view text = *Localisation::Text(table, entry, *locale);
        for (size_t at = 0; at < text.size();) {
          const char32_t c = Utf8::Next(text, at);
          const bool isThere =
              c <= ' ' || std::ranges::any_of(fonts, [&](auto& font) { return font->Data().GlyphOf(c) != 0; });
          if (!isThere) missing.try_emplace(c, fmt::format("{} {}/{}", locale->Code, table.Text(), entry.Text()));
        }
      }
    }
  for (auto& [character, place] : missing) ADD_FAILURE() << fmt::format("U+{:04X} in {}", uint32_t(character), place);
}
