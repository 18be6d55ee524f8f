/*
 * Checks that a save tree survives the trip into JSON text and back. The helpers write a tree, or
 * read a text over an existing one, under a mask of tags that are skipped both ways; trees are
 * then compared by writing them again. A text that isn't a whole tree with the same key is refused
 * before anything changes, while a single bad value in a good text is logged and passed over.
 */
#include "engine/core/frame_loop.hpp"
#include "engine/core/workers.hpp"
#include "tests/game/core/example_save.hpp"
#include "tests/logged.hpp"

using namespace Example;
using testing::ElementsAre;

namespace {
// An element is skipped if the mask has one of its tags: Preview is left out with SkipStorageAll
// alone, Settings once SkipStorageCloud is added.
constexpr auto SkipBoth = SkipStorageAll | SkipStorageCloud;
std::string TextOf(const PropertiesContainer& tree, TreeElementsTags skip = SkipStorageAll) {
  return ObservableTreeSerializer().ToJson(tree, skip);
}
bool Read(std::string_view json, PropertiesContainer& tree, TreeElementsTags skip = SkipStorageAll) {
  return ObservableTreeSerializer().FromJsonOverride(json, tree, skip);
}
}  // namespace

TEST(SaveText, HoldsValuesBeforeSectionsAllAsTexts) {
  auto settings = Make<Example::Settings>("Settings");
  EXPECT_EQ(TextOf(*settings),
            R"({"Settings":{"Volume":"0.7",)"
            R"("Screen":"{\"Initialized\":false,\"Width\":0,\"Height\":0}","Stick":"{\"x\":0,\"y\":0}"}})");
  auto hero = Make<Hero>("hero");
  hero->Wallet["Gold"].Amount.SetValueText("cipher");
  EXPECT_THAT(TextOf(*hero), testing::StartsWith(R"({"hero":{"Deaths":"0","Score":"0","Odds":"0","Name":"nobody",)"));
  // The tree holds the key "a" before Seen, but the text has Seen first, because Amount is written
  // as a section of its own with its value under "v".
  EXPECT_THAT(TextOf(*hero), testing::HasSubstr(R"("Wallet":{"Gold":{"Seen":"False","a":{"v":"cipher"}},"Crystal":)"));
}

TEST(SaveText, ComesBackWhole) {
  auto hero = FilledHero(), fresh = Make<Hero>("hero");
  const std::string text = TextOf(*hero);
  ASSERT_TRUE(Read(text, *fresh));
  EXPECT_EQ(TextOf(*fresh), text);
  EXPECT_EQ(fresh->Name.Value(), hero->Name.Value());
  EXPECT_EQ(fresh->Position.Value(), hero->Position.Value());
  EXPECT_EQ(fresh->Wallet["Gold"].Amount.Value(), Decimal(1250));
  EXPECT_EQ(fresh->Hands["Right"].GetEquippedItem(), &fresh->Swords[Guid::FromText("second")]);

  // Reading the same text again changes nothing but the items of AutoExpandItemsContainers, which are created anew in
  // the same order.
  Entity saver;
  int changes = 0;
  // Wallet and Settings are watched instead of the whole hero, because the items created anew in
  // Swords would count as changes of the hero.
  fresh->Wallet.Changed.Add(&saver, [&] { ++changes; });
  fresh->Settings.Changed.Add(&saver, [&] { ++changes; });
  ASSERT_TRUE(Read(text, *fresh));
  EXPECT_EQ(TextOf(*fresh), text);
  EXPECT_EQ(changes, 0);
}

TEST(SaveText, LeavesOutWhatIsTaggedAndLeavesItAlone) {
  auto hero = FilledHero(), other = Make<Hero>("hero");
  hero->Preview = 5;
  hero->Unsaved.Volume = 0.5f;
  const std::string local = TextOf(*hero), cloud = TextOf(*hero, SkipBoth);
  for (auto* key : {"Preview", "Unsaved"}) EXPECT_EQ(local.find(key), std::string::npos);
  EXPECT_NE(local.find("Settings"), std::string::npos);
  EXPECT_EQ(cloud.find("Settings"), std::string::npos);

  other->Settings.Volume = 0.25f;
  other->Preview = 8;
  // The mask holds for reading too: the text names all three elements, yet they keep 0.25, 0.7 and
  // 8, and the read still succeeds.
  ASSERT_TRUE(Read(R"({"hero":{"Preview":"9","Settings":{"Volume":"1"},"Unsaved":{"Volume":"1"}}})", *other, SkipBoth));
  EXPECT_EQ(other->Settings.Volume, 0.25f);
  EXPECT_EQ(other->Unsaved.Volume, 0.7f);
  EXPECT_EQ(other->Preview, 8);
}

TEST(SaveText, KeepsWhatItDoesNotNameAndTakesItemsAsTheyCome) {
  auto hero = FilledHero();
  // The collections differ here: Wallet keeps Gold and gains Silver, while Swords ends up with
  // just the item of the text. The unknown key is ignored.
  ASSERT_TRUE(Read(R"({"hero":{"Wallet":{"Silver":{"Seen":"true"}},"Swords":{"new":{}},"Nobody knows":{"it":1},
                       "Meta":{ "Stars": [1, 2] }}})",
                   *hero));
  EXPECT_EQ(hero->Deaths, -3);
  EXPECT_EQ(hero->Wallet["Gold"].Amount.Value(), Decimal(1250));
  EXPECT_TRUE(hero->Wallet["Silver"].Seen);
  EXPECT_EQ(std::ranges::distance(hero->Swords.Items()), 1);
  EXPECT_EQ(hero->Meta.Json, R"({"Stars":[1,2]})");
  EXPECT_EQ(TextOf(*hero).find("Meta"), std::string::npos);
}

TEST(SaveText, RefusesForeignTextsAndChangesNothing) {
  auto hero = FilledHero();
  const std::string text = TextOf(*hero);
  // The last two texts are about 105 million and 1 million opening brackets, on which a parser
  // that recurses without a limit would exhaust its stack.
  std::vector<std::string> foreign = {"",
                                      " ",
                                      "null",
                                      "[]",
                                      "{}",
                                      R"(["hero"])",
                                      R"({"villain":{"Deaths":"1"}})",
                                      R"({"hero":5})",
                                      R"({"hero":{"Deaths":"1"}} x)",
                                      "{\"hero\":{\"Name\":\"\xFF\"}}",
                                      std::string(100 << 20, '['),
                                      std::string(1 << 20, '{')};
  for (size_t length = 1; length < text.size(); length += 97) foreign.push_back(text.substr(0, length));
  for (auto& json : foreign) EXPECT_FALSE(Read(json, *hero)) << json.substr(0, 50);
  EXPECT_EQ(TextOf(*hero), text);
}

TEST(SaveText, OneBadValueCostsNothingButItself) {
  auto hero = FilledHero();
  // Deaths doesn't fit into a 32-bit int and keeps -3. Score is accepted without quotes, null
  // empties Name, and a plain text in place of a section leaves Wallet as it was.
  ASSERT_TRUE(Read(R"({"hero":{"Deaths":"99999999999","Score":7,"Odds":true,"Name":null,"Mood":{"_value":1},
      "Wallet":"empty","Swords":{"":{},"a.b":{"Durability":"2"},"good":{"Durability":"x","DataGuid":[]},"Durability":"1"},
      "Hands":{"Deaths":{"IsActive":"False","Equip[0]":{"ItemId":"good"}}}}})",
                   *hero));
  EXPECT_EQ(hero->Deaths, -3);
  EXPECT_EQ(hero->Score, 7);
  EXPECT_EQ(hero->Name.Value(), "");
  EXPECT_EQ(hero->Wallet["Gold"].Amount.Value(), Decimal(1250));
  EXPECT_EQ(hero->Swords["good"].Durability, 1);
  EXPECT_EQ(hero->Hands["Deaths"].GetEquippedItem(), &hero->Swords["good"]);
  EXPECT_EQ(TakeErrors().size(), 6);
  auto infos = TakeInfos();
  ASSERT_EQ(infos.size(), 15);
  infos.resize(6);
  EXPECT_THAT(infos, ElementsAre("for path: hero.Deaths", "for type: int", "for value: 99999999999",
                                 "for path: hero.Odds", "for type: double", "for value: true"));
}

TEST(SaveText, SurvivesBrokenCharacters) {
  auto hero = Make<Hero>("hero"), fresh = Make<Hero>("hero");
  hero->Name = "Io\xE2\x82";  // ends in the middle of a UTF-8 character
  hero->Deaths = 3;
  // The bytes E2 82 begin a three-byte character that lacks its end, and they come back as one
  // replacement character.
  ASSERT_TRUE(Read(TextOf(*hero), *fresh));
  EXPECT_EQ(fresh->Deaths, 3);
  EXPECT_EQ(fresh->Name.Value(), "Io\uFFFD");
}

TEST(SaveText, ListenersThatThrowCantHalveALoad) {
  auto hero = FilledHero();
  const std::string text = TextOf(*hero);
  Entity view;
  int overridden = 0;
  // Reading replaces the three swords, so this throws three times. The errors are logged and the
  // load goes on to TreeOverridden, whose exception is logged as well.
  hero->Swords.PropertyRemoved.Add(&view, [](auto&, auto&) { throw std::runtime_error("removed"); });
  ObservableTreeSerializer serializer;
  serializer.TreeOverridden.Add(&view, [&](PropertiesContainer& tree) {
    ++overridden;
    throw std::runtime_error(std::string(tree.Key()));
  });
  EXPECT_TRUE(serializer.FromJsonOverride(text, *hero, SkipStorageAll));
  EXPECT_EQ(TextOf(*hero), text);
  EXPECT_EQ(overridden, 1);
  EXPECT_THAT(TakeErrors(), ElementsAre("removed", "removed", "removed", "hero"));
}

TEST(SaveText, IsWrittenByWorkersAtTheSameTime) {
  auto hero = FilledHero();
  const std::string text = TextOf(*hero);
  ObservableTreeSerializer serializer;
  std::vector<Task<std::string>> tasks;
  // Twenty tasks share one serializer and one tree, so ToJson must not keep anything in them that
  // a parallel call could disturb.
  const PropertiesContainer* tree = hero.Get();  // which nobody changes meanwhile
  for (int i = 0; i < 20; ++i)
    tasks.push_back(Workers::Run([&serializer, tree] { return serializer.ToJson(*tree, SkipStorageAll); }));
  Workers::Finish();
  for (auto& task : tasks) EXPECT_EQ(task.Result(), text);
}
