#include "engine/core/json_writer.hpp"

#include <simdjson.h>

TEST(JsonWriter, PutsCommasWhereTheyBelong) {
  JsonWriter json;
  json.BeginObject().Name("a").Value(1).Name("b").BeginList().Value(true).Value(0.1f).Value(1e300).Value(NAN);
  json.BeginObject().EndObject().Value("x").EndList().PlainName("c").BeginObject().Name("d").Raw("[2]").EndObject();
  json.EndObject();
  EXPECT_EQ(json.Text(), R"({"a":1,"b":[true,0.1,1e+300,null,{},"x"],"c":{"d":[2]}})");
  json.Clear();
  EXPECT_EQ(json.Value(uint64_t(-1)).Text(), "18446744073709551615");
}

TEST(JsonWriter, EscapesWhatTheRulesWantAndNothingElse) {
  JsonWriter json;
  json.Value("/ \" \\ \b\f\n\r\t\x01\x1f \x7f \xC3\xA9");
  EXPECT_EQ(json.Text(), "\"/ \\\" \\\\ \\b\\f\\n\\r\\t\\u0001\\u001f \x7f \xC3\xA9\"");
}

// Texts are copied eight bytes at a time, so a quote is tried at each place, in memory that ends with the text.
TEST(JsonWriter, WritesTextsOfEveryLengthAndReadsNothingBehindThem) {
  for (size_t length = 0; length < 40; ++length)
    for (size_t special = 0; special <= length; ++special) {
      std::vector<char> text(length, 'x');
      if (special < length) text[special] = '"';
      JsonWriter json;
      json.Value(std::string_view(text.data(), length));
      simdjson::dom::parser parser;
      std::string_view read = parser.parse(json.Text().data(), json.Text().size());
      EXPECT_TRUE(std::ranges::equal(read, text));
    }
}

TEST(JsonWriter, GrowsWithWhatIsWritten) {
  JsonWriter json;
  std::string text(1 << 20, '\n');
  EXPECT_EQ(json.Value(text).Text().size(), 2 + 2 * text.size());
}
