/*
 * Checks texts that are looked up by table and key, filled with values and shown in the selected
 * language. The fixture writes small string tables into a temporary folder and loads them. Tests
 * then either resolve a text once or subscribe a label to it, and Note collects in Shown what the
 * label was given. The loaded languages are shared state, so the fixture loads the usual strings
 * again at its end.
 */
#include "engine/localisation/loc_string.hpp"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "tests/logged.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
struct LocStringTest : testing::Test {
  TempFolder Strings;
  Entity Label;
  std::vector<std::string> Shown;

  // The two Master files in en fill one table. The uk table has no "of", "price" or "only here",
  // so a text can be tried that exists in English alone.
  LocStringTest() {
    Write("locales.json", R"(["en", "uk"])");
    Write("en/Master.json", R"({"left": "{0} {0:one=arrow|other=arrows} left", "of": "{0} of {what}", "axe": "Axe",
                                "price": "{0:n0} {{gold}}", "only here": "English"})");
    Write("en/Master.more.json", R"({"wrapped": "<b>{0}</b>", "nested": "{0:one=one of {1}|other={0:n0} of {1}}"})");
    Write("uk/Master.json", R"({"left": "{0} {0:one=стріла|few=стріли|many=стріл|other=стріли}", "axe": "Сокира"})");
    Localisation::Load(Strings.Path);
  }
  ~LocStringTest() override { Localisation::Load("content/strings"); }

  void Write(const char* name, const char* text) {
    std::filesystem::create_directories((Strings / name).parent_path());
    // The stream is a temporary that closes at the end of this statement, so the text is written
    // out before Load reads it.
    std::ofstream(Strings / name) << text;
  }
  auto Note() {
    return [this](Entity&, std::string_view text) { Shown.emplace_back(text); };
  }
  using Texts = std::vector<std::string>;
};

TEST_F(LocStringTest, ALabelFollowsItsTextItsValuesAndTheLanguage) {
  LocInt left = 5;
  auto label = std::make_unique<Entity>();
  auto shown = LocString("Master", "left", left).Subscribe(label.get(), Note());
  left = 1;
  left = 1;  // nothing new
  Localisation::Select(*Localisation::Find("uk"));
  left = 3;
  left = 11;
  // Subscribing shows the text at once, and choosing a language shows it again with the value it
  // has. In Ukrainian 3 takes the form "few", and 11 takes "many" although it ends in 1.
  EXPECT_EQ(Shown, (Texts{"5 arrows left", "1 arrow left", "1 стріла", "3 стріли", "11 стріл"}));
  // The label's end also ends the subscription, even though its handle is still held here.
  label.reset();
  left = 2;
  EXPECT_EQ(Shown.size(), 5u);
}

TEST_F(LocStringTest, TheListMaySayWhichLanguagesAreComplete) {
  for (auto* locale : {"en", "uk"}) EXPECT_FALSE(Localisation::Find(locale)->IsComplete) << "a mere list";
  Write("locales.json", R"({"uk": "complete", "en": "begun"})");
  Localisation::Load(Strings.Path);
  ASSERT_EQ(Localisation::Locales().size(), 2u);
  // Here uk is both the first named and the only complete one; with the fixture's list the tests
  // start in English.
  EXPECT_EQ(Localisation::Selected().Code, "uk");
  EXPECT_TRUE(Localisation::Find("uk")->IsComplete);
  EXPECT_FALSE(Localisation::Find("en")->IsComplete);
}

TEST_F(LocStringTest, NestedTextsChangeWithTheirOwnValues) {
  LocInt count = 2;
  LocText what = std::string("wood");
  LocString inner("Master", "of", count);
  inner.With("what", what);
  // The outer text follows the values of the inner one, both the numbered and the named, until its
  // handle is dropped.
  auto shown = LocString("Master", "wrapped", inner).Subscribe(&Label, Note());
  count = 3;
  what = "iron";
  EXPECT_EQ(Shown, (Texts{"<b>2 of wood</b>", "<b>3 of wood</b>", "<b>3 of iron</b>"}));
  shown = nullptr;
  count = 4;
  EXPECT_EQ(Shown.size(), 3u);
}

TEST_F(LocStringTest, AVariableMayRenderItself) {
  struct Countdown : LocVariable {
    int Minutes = 61;
    std::string Render(const Locale&) const override {
      return Minutes > 59 ? "an hour" : fmt::format("{} min", Minutes);
    }
  };
  auto countdown = Make<Countdown>();
  auto shown = LocString("Master", "wrapped", countdown).Subscribe(&Label, Note());
  countdown->Minutes = 5;
  // Minutes is a plain field, so its change goes unnoticed until Changed is raised.
  countdown->Changed.Raise();
  EXPECT_EQ(Shown, (Texts{"<b>an hour</b>", "<b>5 min</b>"}));
}

TEST_F(LocStringTest, ReadsAtOnceInAnyLanguage) {
  auto& ukrainian = *Localisation::Find("uk");
  EXPECT_EQ(LocString("Master", "price", 12345).Resolve(), "12,345 {gold}");
  EXPECT_EQ(LocString("Master", "nested", 1, LocString("Master", "axe")).Resolve(), "one of Axe");
  EXPECT_EQ(LocString("Master", "nested", 1000, "x").Resolve(), "1,000 of x");
  EXPECT_EQ(LocString("Master", "axe").Resolve(ukrainian), "Сокира");
  EXPECT_EQ(LocString("Master", "only here").Resolve(ukrainian), "English");
  EXPECT_EQ(Localisation::Text("Master", "left", ukrainian)->substr(0, 3), "{0}");
  EXPECT_EQ(Localisation::Text("Master", "left Page 1"), std::nullopt);
  EXPECT_EQ(LocString("Master", "of", 2).Resolve(), "2 of {what}") << "a place without a value stays as it is";
  // This being the only error, neither the fallback to English nor asking Text for a key that is
  // not there has logged one.
  EXPECT_EQ(TakeErrors(), Texts{"Master/of has a place for {what}, but nobody gives it that value"});
}

TEST_F(LocStringTest, FilesNameTextsThatMustBeThere) {
  struct Item {
    LocString Name;
    void Describe(Fields& f) { f("name", Name); }
  };
  EXPECT_EQ(ReadJson<Item>(R"({"name": "Master/axe"})").Name.Resolve(), "Axe");
  EXPECT_EQ(WriteJson(Item{{"Master", "axe"}}), R"({"name":"Master/axe"})");
  // The first has a table but no such key, the second no table before a slash. Both become a
  // problem of the reader instead of an exception.
  for (const char* wrong : {"Master/sword", "axe"}) {
    Item item;
    DataReader reader("items.json");
    reader.Read(item, JsonDocument(fmt::format(R"({{"name": "{}"}})", wrong)).Root());
    EXPECT_EQ(reader.Problems.size(), 1u) << wrong;
  }
}

TEST_F(LocStringTest, WhatIsMissingShowsItsNameAndIsLoggedOnce) {
  for (int i = 0; i < 2; ++i) EXPECT_EQ(LocString("Master", "no such key").Resolve(), "no such key");
  EXPECT_EQ(TakeErrors(), Texts{"the string table \"Master\" has no \"no such key\""});
  EXPECT_EQ(LocString("Master", Name()).Resolve(), "");
  // Without a table there is nothing to follow: no handle comes back and the callback is not
  // called.
  EXPECT_EQ(LocString(Name(), "axe").Subscribe(&Label, Note()), nullptr);
  EXPECT_TRUE(Shown.empty());
}
}  // namespace
