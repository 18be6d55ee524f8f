/*
 * Checks how described types are read from JSON, written, copied and printed. A type lists its
 * fields once in Describe, and both the reader and the writer go through that list. ProblemsOf
 * parses a text, reads it into a value and returns the complaints, so a test can look at the value
 * and at the messages. Further tests cover the JSON parser's own error positions and the names of
 * enumerators.
 */
#include "engine/data/fields.hpp"

#include <gtest/gtest.h>

#include "engine/core/core.hpp"
#include "engine/core/date_time.hpp"
#include "engine/core/guid.hpp"
#include "engine/core/name.hpp"
#include "engine/data/counterparts.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/data/types.hpp"
#include "engine/math/color.hpp"
#include "engine/math/quaternion.hpp"

struct FieldsTestFriend;  // only declared: a Ref field needs no more
enum class FieldsTestKind : uint8_t { None, Axe, Sword = 5 };
// Both is Left | Right, and Far is a bit far away from the others. Unlike Kind, such a value is
// written as a list: 1 | 1048576 becomes ["Left","Far"].
enum class FieldsTestSides : int { None, Left = 1, Right = 2, Far = 1 << 20, Both = 3 };
constexpr FieldsTestSides operator|(FieldsTestSides a, FieldsTestSides b) { return FieldsTestSides(int(a) | int(b)); }

namespace {
struct Range {  // has its own ReadValue and WriteValue
  float Least = 0, Most = 0;
};
void ReadValue(Range& to, const JsonNode& from, DataReader& reader) {
  // A single number sets both ends, so 5 gives 5 to 5. In a list the first item goes to Least and
  // a later one to Most.
  if (auto one = from.Number()) {
    to = {float(*one), float(*one)};
    return;
  }
  reader.ReadItems(from, [&](size_t i, const JsonNode& item) { reader.Read(i ? to.Most : to.Least, item); });
}
void WriteValue(const Range& from, DataWriter& writer) {
  // Writes the list form even if a single number was read, so 5 would come back as [5,5].
  writer.Json.BeginList().Value(from.Least).Value(from.Most).EndList();
}

struct Damage {
  FieldsTestKind Kind = FieldsTestKind::Axe;
  float Value = 12;
  // The order of the calls is the order in the written text, which the tests compare character by
  // character.
  void Describe(Fields& f) {
    f("kind", Kind);
    f("value", Value);
  }
};

// One field for each kind of value. The defaults differ from what Changed holds, so a field that
// was skipped in reading shows up in the written text; only Friend is null in both.
struct Everything {
  bool Bool = true;
  int8_t Small = -1;
  uint64_t Large = 1;
  double Double = 0.5;
  std::string Text = "text";
  std::vector<bool> Bools;
  ::Name Name = "movement";
  ::Guid Guid;
  DateTime Date;
  TimeSpan Span;
  Vec3 Place;
  Quat Turn;
  Color Colour;
  FieldsTestKind Kind = FieldsTestKind::None;
  FieldsTestSides Sides = FieldsTestSides::None;
  Range Reach;
  std::vector<Damage> Damages;
  std::optional<Damage> Extra;
  Ref<FieldsTestFriend> Friend;
  void Describe(Fields& f) {
    f("bool", Bool);
    f("small", Small);
    f("large", Large);
    f("double", Double);
    f("text", Text);
    f("bools", Bools);
    f("name", Name);
    f("guid", Guid);
    f("date", Date);
    f("span", Span);
    f("place", Place);
    f("turn", Turn);
    f("colour", Colour);
    f("kind", Kind);
    f("sides", Sides);
    f("reach", Reach);
    f("damages", Damages);
    f("extra", Extra);
    f("friend", Friend);
  }
};

// Has to be exactly what the writer produces, without spaces and in the order of Describe. It
// includes limits: -128 for int8 and the largest uint64, which a double couldn't hold exactly.
constexpr std::string_view Changed =
    R"({"bool":false,"small":-128,"large":18446744073709551615,"double":0.1,"text":"a \"b\"","bools":[true,false],)"
    R"("name":"idle","guid":"6f0c1d5e-0000-4000-8000-00000000000a","date":"2024-01-08T15:30:00.5Z","span":1.25,)"
    R"("place":[1,2.5,-3],"turn":[10,20,30],"colour":"#ff800080","kind":"Sword","sides":["Left","Far"],"reach":[1,2],)"
    R"("damages":[{"kind":"Axe","value":12},{"kind":"None","value":3}],"extra":{"kind":"Sword","value":1},"friend":null})";

std::vector<std::string> ProblemsOf(std::string_view text, auto& value) {
  JsonDocument document(text);
  DataReader reader("test");
  // The value isn't reset before reading, so fields that the text leaves out keep what they had.
  reader.Read(value, document.Root());
  return reader.Problems;
}
}  // namespace

TEST(Data, WhatIsWrittenReadsBackTheSame) {
  Everything value;
  EXPECT_EQ(ProblemsOf(Changed, value), std::vector<std::string>());
  EXPECT_EQ(WriteJson(value), Changed);
  EXPECT_EQ(value.Damages[0].Value, 12);
  Everything copy;
  // Copies by the type's description rather than by assignment, so a field that the copying missed
  // would show in the text below.
  CopyValue(&copy, &value, TypeOf<Everything>());
  EXPECT_EQ(WriteJson(copy), Changed);
  // Read over the filled copy: null empties Extra, the list replaces the old Damages, Text stays,
  // and the $comment key raises no complaint.
  EXPECT_EQ(ProblemsOf(R"({"$comment": "only this", "extra": null, "damages": [{"value": 1}]})", copy).size(), 0u);
  EXPECT_FALSE(copy.Extra);
  EXPECT_EQ(copy.Damages[0].Kind, FieldsTestKind::Axe);  // absent from the text, so the constructor's value
  EXPECT_EQ(copy.Text, value.Text);
}

TEST(Data, EachProblemNamesItsPlaceAndTheRestIsRead) {
  Everything value;
  // Problems come in the order of the text, not of the fields. 128 is one more than int8 holds.
  // The empty first damage is fine, so the complaints name index 1. The first bool is wrong and
  // the second is refused as a repetition, while the double between them is still read.
  EXPECT_EQ(ProblemsOf(R"({"small": 128, "txt": "a", "damages": [{}, {"kind": "Swrod", "value": "1"}], "large": -1,
                          "sides": ["Left", "Up"], "place": [1, 2], "guid": "12", "bool": 1, "double": 2, "bool": true,
                          "friend": "#a"})",
                       value),
            std::vector<std::string>({
                "test: small should be a whole number (int8)",
                "test has no field \"txt\"",
                "test: damages[1].kind has no value \"Swrod\" (FieldsTestKind)",
                "test: damages[1].value should be a number",
                "test: large should be a whole number from 0 on (uint64)",
                "test: sides[1] has no value \"Up\" (FieldsTestSides)",
                "test: place should be a list of 3 numbers",
                "test: guid should be a GUID",
                "test: bool should be true or false",
                "test: bool is there twice",
                "test: friend leads to a class that isn't registered: REGISTER_TYPE(FieldsTestFriend)",
            }));
  EXPECT_EQ(value.Double, 2);
}

TEST(Data, TypesPrintAndParseTheirValues) {
  auto kind = FieldsTestKind::Sword;
  EXPECT_EQ(TypeOf<FieldsTestKind>().Print(&kind), "Sword");
  EXPECT_TRUE(TypeOf<FieldsTestKind>().Parse("Axe", &kind) && kind == FieldsTestKind::Axe);
  EXPECT_FALSE(TypeOf<FieldsTestKind>().Parse("Bow", &kind));
  std::string text = "12";
  // A string is taken as it stands, with its quotes and without unescaping, whereas a list goes
  // through JSON.
  EXPECT_TRUE(TypeOf<std::string>().Parse("true \"x\"", &text) && text == "true \"x\"");
  EXPECT_EQ(TypeOf<std::string>().Print(&text), text);
  std::vector<float> list;
  EXPECT_TRUE(TypeOf<std::vector<float>>().Parse("[1, 2.5]", &list));
  EXPECT_EQ(TypeOf<std::vector<float>>().Print(&list), "[1,2.5]");
  EXPECT_EQ(TypeOf<std::vector<float>>().Element->Name, "float");
}

TEST(Data, TextsThatAreNoJsonSayWhere) {
  // An empty message means that the text was accepted.
  auto messageOf = [](std::string_view text) {
    try {
      JsonDocument document(text);
      return std::string();
    } catch (const std::runtime_error& error) { return std::string(error.what()); }
  };
  // Lines and columns count from 1. The second line begins with a blank, so the single quote,
  // which JSON doesn't know, is in column 7.
  EXPECT_EQ(messageOf("{\"a\": [1, 2.5e3, true],\n \"b\": 'c'}"), "is no JSON at line 2, column 7");
  EXPECT_EQ(messageOf("{\"a\": [1,]}"), "is no JSON at line 1, column 10");
  EXPECT_EQ(messageOf("{\"a\": \"\\u12x4\"}"), "is no JSON at line 1, column 12");
  EXPECT_EQ(messageOf("[1, 2"), "ends too early");
  EXPECT_EQ(messageOf(""), "ends too early");
  // The brackets match, but a nesting of 200 is deeper than the parser allows.
  EXPECT_NE(messageOf(std::string(200, '[') + std::string(200, ']')), "");
  EXPECT_EQ(messageOf("[{}, \"\\\"\\u00e4\", -0.5, null, {\"\": []}] \n"), "");
}

TEST(Data, EnumeratorsHaveTheirNames) {
  enum class Local : int { Off = -1, On };
  EXPECT_EQ(EnumName(Local::Off), "Off");
  EXPECT_EQ(EnumName(Local(7)), "");
  EXPECT_EQ(EnumNamed<Local>("On"), Local::On);
  EXPECT_EQ(EnumNamed<Local>(""), std::nullopt);
  EXPECT_EQ(EnumName(FieldsTestSides::Far), "Far");
  // Off is -1, which as an unsigned number is the largest there is, so it comes after On with 0.
  EXPECT_EQ(EnumNames::Of<Local>().All().back().Name, "Off");  // ordered as unsigned numbers
}
