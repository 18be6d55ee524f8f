#include <simdjson.h>

#include <fstream>

#include "engine/platform/files.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/save/schema/storage.hpp"
#include "tests/game/save/schema/filled_save.hpp"

namespace {
std::string TextOf(const PropertiesContainer& tree, TreeElementsTags skip = SkipStorageAll) {
  return ObservableTreeSerializer().ToJson(tree, skip);
}
bool Read(std::string_view json, PropertiesContainer& tree) {
  return ObservableTreeSerializer().FromJsonOverride(json, tree, SkipStorageAll);
}

// One member a line, so that a difference can be read.
std::string InLines(std::string text) {
  for (size_t i = 0; (i = text.find(",\"", i)) != std::string::npos; i += 2) text.insert(i + 1, 1, '\n');
  return text + '\n';
}
std::string InOneLine(std::string lines) {
  std::erase(lines, '\n');
  return lines;
}

// Returns the paths of the text's members that the section doesn't have. Reading a save ignores them.
std::string Unknown(simdjson::dom::object text, const PropertiesContainer& section) {
  std::string paths;
  for (auto [key, value] : text) {
    auto* child = section.Find(key);
    simdjson::dom::object inner;
    if (!child)
      paths.append(section.Path()).append(".").append(key).append("\n");
    else if (auto* inside = child->AsContainer(); inside && !value.get(inner))
      paths += Unknown(inner, *inside);
  }
  return paths;
}

// The text files beside this test have the form of the players' saves. Never change or remove one of their lines: if a
// value moves or gets another form, its section needs an Upgrade. Add a line for each new member.
template <class T> void ExpectFormat(std::string_view key, const std::string& name) {
  auto filled = Make<T>(key), read = Make<T>(key);
  FilledSave::Fill(*filled);
  ASSERT_TRUE(Read(TextOf(*filled), *filled));  // reading brings this tree into today's form, too
  const std::string saved = InOneLine(Files::Read("tests/game/save/schema/" + name + ".txt").value_or(""));
  ASSERT_TRUE(Read(saved, *read));
  simdjson::dom::parser parser;
  EXPECT_EQ(Unknown(parser.parse(saved)[key], *read), "")
      << "Players' saves have these values, which would be lost. Keep the old keys: see game/core/README.md.";
  const std::string today = InLines(TextOf(*filled)), players = InLines(TextOf(*read));
  EXPECT_TRUE(today == players) << fmt::format(
      "A new member has no line in {0}.txt, or players' saves are read otherwise than they were meant. "
      "See `diff build/{0}-of-players.txt build/{0}-of-today.txt`.",
      name);
  if (today == players) return;
  std::ofstream("build/" + name + "-of-players.txt") << players;
  std::ofstream("build/" + name + "-of-today.txt") << today;
}

// Changes the numbers of an upgraded tree, each by another amount, then saves and reads it.
template <class T> void ExpectUpgradeOnce(std::string_view key) {
  auto tree = Make<T>(key);
  FilledSave::Fill(*tree);
  ASSERT_TRUE(Read(TextOf(*tree), *tree));
  int change = 0;
  for (auto& number : tree->template Query<IObservableProperty<int>>())
    if (number.HasValue()) number += ++change;
  const std::string saved = InLines(TextOf(*tree));
  ASSERT_TRUE(Read(saved, *tree));
  EXPECT_EQ(InLines(TextOf(*tree)), saved) << "An Upgrade must reset the old value, or it returns with each reading.";
}
}  // namespace

TEST(SaveFormat, OfTheSharedTreeStaysAsPlayersHaveIt) { ExpectFormat<SharedStorage>(SharedStorage::Id, "shared"); }
TEST(SaveFormat, OfAHeroStaysAsPlayersHaveIt) { ExpectFormat<CharacterStorage>(CharacterStorage::IdOf(2), "hero"); }

TEST(SaveFormat, KeepsWhatChangedAfterAnUpgrade) {
  ExpectUpgradeOnce<SharedStorage>(SharedStorage::Id);
  ExpectUpgradeOnce<CharacterStorage>(CharacterStorage::IdOf(2));
}

TEST(SaveFormat, KeepsSettingsAndShadersOfADeviceOutOfTheCloud) {
  auto shared = Make<SharedStorage>(SharedStorage::Id);
  FilledSave::Fill(*shared);
  const std::string cloud = TextOf(*shared, SkipStorageAll | SkipStorageCloud);
  for (auto* key : {"\"Settings\"", "\"ShaderWarmup\"", "\"ContentPackOffer\""})
    EXPECT_EQ(cloud.find(key), std::string::npos) << key;
  EXPECT_NE(cloud.find("\"BestArenaScore\""), std::string::npos);
}

TEST(SaveFormat, FillsUpWhatAnOlderSaveLacks) {
  auto hero = Make<CharacterStorage>("character-saves-character-0");
  FilledSave::Fill(*hero);
  ASSERT_TRUE(Read(R"({"character-saves-character-0":{"Wallet":{"Crystal":{"Seen":"True"}},"Forgotten":{"a":"1"},)"
                   R"("Progress":{"Player":{"TotalDeathsCount":"7"}}}})",
                   *hero));
  EXPECT_EQ(hero->Wallet.Count(), 5);
  EXPECT_EQ(hero->Progress.Player.TotalDeathsCount, 7);
  EXPECT_EQ(hero->Inventory.UsedCapacity(), 0);
}
