/*
 * Pins the text form of values in both directions. Written turns a value into text, and
 * ReadAndWritten reads a text and writes the outcome again, so one string comparison covers the
 * parser and the normal form together. A text that the parser rejects shows as "refused", which
 * lets good and bad input share one table.
 */
#include "game/core/value_text.hpp"

namespace {
// Copies the text into a string of its own, because room ends with this function and the text may
// lie in it.
template <class T> std::string Written(T value) {
  TextRoom room;
  return std::string(ToValueText(value, room));
}
template <class T> std::string ReadAndWritten(std::string_view text) {
  // Starts at zero, which shows for a field that the text leaves out: {"y":7,"z":1} gives x 0.
  T value{};
  try {
    // Only std::invalid_argument counts as a refusal; another exception escapes and fails the
    // test.
    FromValueText(text, value);
  } catch (const std::invalid_argument&) { return "refused"; }
  return Written(value);
}
enum class Temper { Calm, Angry };
}  // namespace

TEST(ValueText, HasOneFormForEachType) {
  EXPECT_EQ(Written(true), "True");
  EXPECT_EQ(Written(INT_MIN), "-2147483648");
  EXPECT_EQ(Written(*Decimal::Parse("12.50")), "12.50");
  // The month comes first, and the 999 ms are cut off, not rounded up to second 8.
  EXPECT_EQ(Written(DateTime(2024, 3, 5, 18, 30, 7, 999)), "03/05/2024 18:30:07");
  EXPECT_EQ(Written(Guid::FromText("x")), '"' + Guid::FromText("x").ToString() + '"');
  EXPECT_EQ(Written(Vec2Int{-1, 2}), R"({"x":-1,"y":2})");
  // JSON has no number for infinity, so null stands in its place; when read, null gives 0.
  EXPECT_EQ(Written(Vec3{0.1f, -2, INFINITY}), R"({"x":0.1,"y":-2,"z":null})");
  EXPECT_EQ(Written(Temper::Angry), R"({"_value":1})");
  EXPECT_EQ(Written(0.1), "0.1");
  EXPECT_EQ(Written(1. / 3), "0.333333333333333");

  // A float keeps up to seven significant digits. 9999999 has just seven and stays plain, while
  // 12345678 has eight and turns into 1.234568E+07; at the small end 0.0001 is plain and 0.00001
  // gets an exponent.
  const std::pair<float, const char*> floats[] = {{0, "0"},
                                                  {-0.f, "-0"},
                                                  {1, "1"},
                                                  {1 / 3.f, "0.3333333"},
                                                  {12'345'678, "1.234568E+07"},
                                                  {-0.05f, "-0.05"},
                                                  {999'999.94f, "999999.9"},
                                                  {9'999'999, "9999999"},
                                                  {0.0001f, "0.0001"},
                                                  {0.00001f, "1E-05"},
                                                  {65504.5f, "65504.5"},
                                                  {NAN, "NaN"},
                                                  {-INFINITY, "-Infinity"},
                                                  {0.99999999f, "1"},
                                                  {123.456f, "123.456"}};
  for (auto& [number, text] : floats) EXPECT_EQ(Written(number), text);

  // A tick is 100 ns, hence the seven decimals. INT64_MIN has no positive counterpart in 64 bits,
  // so this row would expose a sign that is handled by plain negation.
  const std::pair<TimeSpan, const char*> spans[] = {{TimeSpan(), "00:00:00"},
                                                    {TimeSpan(3, 4, 5, 6, 70), "3.04:05:06.0700000"},
                                                    {TimeSpan(-1), "-00:00:00.0000001"},
                                                    {TimeSpan(INT64_MIN), "-10675199.02:48:05.4775808"}};
  for (auto& [span, text] : spans) {
    EXPECT_EQ(Written(span), text);
    EXPECT_EQ(ReadAndWritten<TimeSpan>(text), text);
  }
}

TEST(ValueText, ReadsWhatIsOneAndRefusesTheRest) {
  // Each row carries the instantiation for its type, so one loop can check them all. Some edges:
  // 2147483648 is one above the largest int, 1e39 is beyond float, 7 is no value of Temper, and
  // NaN is refused although Written produces it.
  struct {
    std::string (*Read)(std::string_view);
    std::string_view Text, Result;
  } cases[] = {
      {ReadAndWritten<bool>, " tRUE ", "True"},
      {ReadAndWritten<bool>, "yes", "refused"},
      {ReadAndWritten<bool>, "", "refused"},
      {ReadAndWritten<int>, " +12\n", "12"},
      {ReadAndWritten<int>, "2147483648", "refused"},
      {ReadAndWritten<int>, "1.0", "refused"},
      {ReadAndWritten<int>, "+-1", "refused"},
      {ReadAndWritten<float>, "1.5E+03", "1500"},
      {ReadAndWritten<float>, "NaN", "refused"},
      {ReadAndWritten<float>, "-Infinity", "refused"},
      {ReadAndWritten<float>, "1e39", "refused"},
      {ReadAndWritten<float>, "a", "refused"},
      {ReadAndWritten<DateTime>, "2024-03-05T18:30:07.25Z", "03/05/2024 18:30:07"},
      {ReadAndWritten<DateTime>, "3/5/2024", "03/05/2024 00:00:00"},
      {ReadAndWritten<DateTime>, "01/01/0001 00:00:00", "01/01/0001 00:00:00"},
      {ReadAndWritten<DateTime>, "02/30/2024 00:00:00", "refused"},
      {ReadAndWritten<DateTime>, "03/05/2024 24:00:00", "refused"},
      {ReadAndWritten<DateTime>, "03/05/2024 1", "refused"},
      {ReadAndWritten<TimeSpan>, "5", "5.00:00:00"},
      {ReadAndWritten<TimeSpan>, "1:02:03:04.5", "1.02:03:04.5000000"},
      {ReadAndWritten<TimeSpan>, "25:00", "00:00:00"},  // a TimeSpan accepts any text: one that it can't read is 0
      {ReadAndWritten<TimeSpan>, "99999999.00:00:00", "00:00:00"},
      {ReadAndWritten<TimeSpan>, "soon", "00:00:00"},
      {ReadAndWritten<Guid>, "00000000-0000-0000-0000-000000000000", "refused"},
      {ReadAndWritten<Guid>, R"("F0000000000000000000000000000001")", R"("f0000000-0000-0000-0000-000000000001")"},
      {ReadAndWritten<Vec2Int>, R"({"y":7,"z":1})", R"({"x":0,"y":7})"},
      {ReadAndWritten<Vec2Int>, R"({"x":3000000000})", "refused"},
      {ReadAndWritten<Vec2Int>, "[1,2]", "refused"},
      {ReadAndWritten<Vec3>, R"({"x":1e300})", "refused"},
      {ReadAndWritten<Vec3>, R"({"x":null,"y":2})", R"({"x":0,"y":2,"z":0})"},
      {ReadAndWritten<Temper>, R"({"_value":1})", R"({"_value":1})"},
      {ReadAndWritten<Temper>, R"({"_value":7})", "refused"},
      {ReadAndWritten<Temper>, "Angry", "refused"},
      {ReadAndWritten<Decimal>, "12,5", "refused"},
  };
  for (auto& [read, text, result] : cases) EXPECT_EQ(read(text), result) << text;
}
