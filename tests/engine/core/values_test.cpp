/*
 * Checks the value types for identifiers, dates and spans of time by comparing them with fixed
 * texts and numbers. Each test stands alone. Two of them touch settings outside their own values,
 * the seed for new Guids and the process's time zone, and keep that change short.
 */
#include "engine/core/date_time.hpp"
#include "engine/core/guid.hpp"
#include "engine/core/guid_seed.hpp"

#include <gtest/gtest.h>

#include <thread>

TEST(Guid, ReadsEveryStandardFormAndWritesOne) {
  const char* text = "6f0c1d5e-03ab-4c21-9b7d-0123456789ef";
  auto guid = Guid::Parse(text);
  ASSERT_TRUE(guid);
  EXPECT_EQ(guid->ToString(), text);
  for (const char* other : {"6F0C1D5E-03AB-4C21-9B7D-0123456789EF", "{6f0c1d5e-03ab-4c21-9b7d-0123456789ef}",
                            "(6f0c1d5e-03ab-4c21-9b7d-0123456789ef)", "6f0c1d5e03ab4c219b7d0123456789ef",
                            "{0x6f0c1d5e,0x03ab,0x4c21,{0x9b,0x7d,0x01,0x23,0x45,0x67,0x89,0xef}}",
                            " \t6f0c1d5e-03ab-4c21-9b7d-0123456789ef\n"})
    EXPECT_EQ(Guid::Parse(other), guid) << other;
  // In turn: nothing, only blanks, too few digits, a letter that is no hex digit, brackets that
  // don't match, and a hyphen two digits too late.
  for (const char* wrong : {"", " ", "6f0c1d5e", "6f0c1d5e-03ab-4c21-9b7d-0123456789eg",
                            "{6f0c1d5e-03ab-4c21-9b7d-0123456789ef)", "6f0c1d5e03-ab-4c21-9b7d-0123456789ef"})
    EXPECT_FALSE(Guid::Parse(wrong)) << wrong;
}

TEST(Guid, MadeFromTextIsStableAndMadeAnewIsNot) {
  EXPECT_EQ(Guid::FromText("Start"), Guid::FromText("Start"));
  EXPECT_NE(Guid::FromText("Start"), Guid::FromText("start"));
  EXPECT_NE(Guid::New(), Guid::New());
}

TEST(Guid, SeededOnesRepeatButNotAfterARestart) {
  // The temporary jthread joins at the end of this statement, so the checks inside have finished
  // before the test returns.
  std::jthread([] {  // its own thread, so that other tests keep random ones
    auto first = [](uint64_t seed, uint32_t start) {
      SeedNewGuids(seed, start);
      return Guid::New();
    };
    EXPECT_EQ(first(1, 1), first(1, 1));
    EXPECT_NE(first(1, 1), first(1, 2));
    EXPECT_NE(first(1, 2), first(2, 2));
  });
}

TEST(DateTime, CountsTicksFromTheYearOne) {
  EXPECT_EQ(DateTime::UnixEpoch().Ticks(), 621'355'968'000'000'000);
  DateTime leap(2024, 2, 29, 23, 59, 58, 7);
  // 2025 has no 29 February, so the day falls back to the 28th and the time of day stays.
  EXPECT_EQ(leap.AddYears(1), DateTime(2025, 2, 28, 23, 59, 58, 7));
  EXPECT_EQ(leap.AddSeconds(2).Date(), DateTime(2024, 3, 1));
  EXPECT_EQ(leap.DayOfWeek(), DayOfWeek::Thursday);
  // 31 days of January and 29 of February.
  EXPECT_EQ(leap.DayOfYear(), 60);
  EXPECT_EQ(leap.Millisecond(), 7);
  EXPECT_EQ(DateTime::Max().Year(), 9999);
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
  EXPECT_THROW(DateTime(2023, 257, 1), std::out_of_range);  // 257 would be 1 if a month were a byte
  EXPECT_THROW(DateTime::Max() + TimeSpan(1), std::out_of_range);
}

TEST(DateTime, IsToldInTheMachinesTimeZone) {
  setenv("TZ", "HERE-5:30", true);  // ahead of Utc
  tzset();
  // The two clocks are read one after the other, hence the tolerance of 0.01 hours, which is 36
  // seconds.
  const TimeSpan ahead = DateTime::Now() - DateTime::UtcNow();
  unsetenv("TZ");
  tzset();
  EXPECT_NEAR(ahead.TotalHours(), 5.5, 0.01);
  EXPECT_EQ(DateTime::Now().Kind(), DateTimeKind::Local);
}

TEST(TimeSpan, SplitsWithTheSignOfTheWhole) {
  TimeSpan span = -TimeSpan(1, 2, 3, 4, 5);
  EXPECT_EQ(span.Days(), -1);
  EXPECT_EQ(span.Seconds(), -4);
  EXPECT_DOUBLE_EQ(TimeSpan::FromHours(1.5).TotalMinutes(), 90);
  // 0.00049 s is 0.49 ms or 4900 ticks, yet the result is 0: fractions of a millisecond don't
  // survive.
  EXPECT_EQ(TimeSpan::FromSeconds(0.00049).Ticks(), 0);
}
