/*
 * Checks how numbers become text by pattern and culture, how such numbers are put into the places
 * of a template, and what cultures know of months and names. NumberText does the work for a single
 * number, and FormatText uses the same patterns after the colon of a place. Digits carries the
 * number between them as decimal digits, so long values keep their last digit.
 */
#include "engine/localisation/number_format.hpp"

#include <gtest/gtest.h>

#include "engine/localisation/text_template.hpp"

namespace {
// Halves round away from zero: 1234.5 gives 1235, where rounding to even would give 1234. A float
// counts as its shortest decimal, so 0.285f is 28.5% and gives 29%, though its binary value lies
// slightly lower. What rounds to zero loses its minus.
TEST(NumberFormatTest, PatternsTellHowDigitsAreWritten) {
  struct Case {
    Digits Number;
    const char *Pattern, *Text;
  } cases[] = {
      {12345, "n0", "12,345"},
      {-1234567, "N0", "-1,234,567"},
      {999, "n0", "999"},
      {1234.5, "n", "1,234.50"},
      {1234.5, "F0", "1235"},
      {2.0, "F1", "2.0"},
      {0.256, "P0", "26%"},
      {7, "D2", "07"},
      {0.5, "", "0.5"},
      {-12, "", "-12"},
      {1e-7, "", "0.0000001"},
      {123456789012345678, "", "123456789012345678"},
      {3, "00", "03"},
      {0.45f, "0%", "45%"},
      {0.285f, "0%", "29%"},
      {0.1255, "0.##%", "12.55%"},
      {0.125f, "0.#%", "12.5%"},
      {12.0, "0.#", "12"},
      {12.25, "0.#", "12.3"},
      {9.96, "0.#", "10"},
      {0.0449, "0.#", "0"},
      {-0.2, "0", "0"},
      {0.5, "#.##", ".5"},
      {1.5, "0.0#", "1.5"},
      {1.0, "0.0#", "1.0"},
      {42, "##0", "42"},
      {0, "##0", "0"},
      {1234567.891, "#,##0.00", "1,234,567.89"},
      {5, "+0;-0", "+5"},
      {-5, "+0;-0", "-5"},
      {0, "+0;-0", "+0"},
      {0, "+0.##;-0.##;0", "0"},
      {0.001, "+0.##;-0.##;0", "0"},  // rounded to zero, so the third section applies
      {-0.25, "+0%;-0%", "-25%"},
      {-0.25, "+0%", "-25%"},
      {-3, "0", "-3"},
      {-3, "0;", "-3"},
      {3, "0' left'", "3 left"},
      {3, "0\\%", "3%"},
      {Digits::Parse("-12.50"), "0.##", "-12.5"},
      {Digits::Parse("79228162514264337593543950335"), "", "79228162514264337593543950335"},
      {Digits::Parse("0.05"), "0.#", "0.1"},
      {Digits::Parse("nonsense"), "", "0"},
      {INFINITY, "0", "∞"},
      {NAN, "0", "NaN"},
  };
  for (auto& [number, pattern, text] : cases) EXPECT_EQ(NumberText(number, pattern), text) << pattern;
  EXPECT_EQ(NumberText(1234567.5, "n1", Culture::Of("de")), "1.234.567,5");
  // Hindi groups the last three digits and then goes on by twos.
  EXPECT_EQ(NumberText(1234567, "n0", Culture::Of("hi")), "12,34,567");
  EXPECT_EQ(NumberText(1234.5, "n1", Culture::Of("ar")), "1,234.5") << "no Arabic marks between Latin digits";
}

TEST(NumberFormatTest, TextsTakeInValues) {
  EXPECT_EQ(FormatText("{0}:{1:00}", {62, 5}), "62:05");
  // Doubled braces stand for one literal brace, so the three in a row are a literal one and the
  // edge of a place.
  EXPECT_EQ(FormatText("{1} {{{0:0.#%}}}", {0.125f, "up"}), "up {12.5%}");
  // In turn: a place left open, a brace that closes nothing, an index past the single value, a
  // name, and a place with no index.
  for (const char* broken : {"{0", "0}", "{1}", "{x}", "{}"})
    EXPECT_THROW(FormatText(broken, {1}), std::invalid_argument) << broken;
}

TEST(CultureTest, KnowsDatesAndNames) {
  using enum Culture::MonthForm;
  auto &english = Culture::English(), &ukrainian = Culture::Of("uk");
  EXPECT_EQ(english.Month(6, AfterDay), "June");
  EXPECT_EQ(english.Month(6, Short), "Jun");
  // Ukrainian has one form for a month alone and another after a day, so the two must not be mixed
  // up.
  EXPECT_EQ(ukrainian.Month(6, Alone), "червень");
  EXPECT_EQ(ukrainian.Month(6, AfterDay), "червня");
  EXPECT_FALSE(english.DayBeforeMonth());
  EXPECT_TRUE(ukrainian.DayBeforeMonth());
  EXPECT_EQ(ukrainian.OwnName(), "Українська");
  EXPECT_EQ(Culture::Of("xx-nonsense").DecimalPoint, ".");
}
}  // namespace
