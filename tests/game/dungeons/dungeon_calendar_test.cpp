/*
 * Checks which day the dungeons take for today and when they tell of a new one. The day comes from
 * the clock if that is synchronized with a server, and otherwise from the date last stored in the
 * shared save, which makes it known but not trusted. While the calendar polls, it notices within 6
 * s that the clock has moved and raises Changed. The tests set clock and save directly, then read
 * the calendar or count the changes.
 */
#include "game/dungeons/meta/dungeon_calendar.hpp"

#include "game/dungeons/meta/dungeon_trusted_date_store.hpp"
#include "tests/game/dungeons/dungeon_clock.hpp"

namespace {
struct DungeonCalendarTest : GameTest {
  DungeonClock Clock;
  DungeonCalendar Calendar;

  // The clock goes in after the base has set up the game, because it takes the place of the game's
  // providers and writes to its storage.
  void SetUp() override {
    GameTest::SetUp();
    Clock.Use();
  }
  static int Trusted() { return SharedSave().Progress.DungeonTrustedDate; }
};

TEST_F(DungeonCalendarTest, TrustsNoClockButTheServers) {
  struct Case {
    int Stored;
    bool Synced;
    DateTime Now;
    int ShiftedDays;
    int Day;  // 0 if none is known
    bool IsTrusted;
    int StoredAfter;
  };
  const DateTime noon(2024, 3, 11, 12);
  // Dates are written as year, month and day in one number. In the last row the shift makes today
  // the 12th, but the 11th is stored: as the stored day never goes back, a saved shift would
  // outlast its own removal.
  for (auto [stored, synced, now, shift, day, isTrusted, after] : std::initializer_list<Case>{
           {0, false, noon, 0, 0, false, 0},
           {0, true, noon, 0, 20240311, true, 20240311},
           {20240310, true, noon, 0, 20240311, true, 20240311},
           {20240315, true, noon, 0, 20240315, true, 20240315},    // the day never goes back
           {20240310, false, noon, 0, 20240310, false, 20240310},  // the device's clock doesn't count
           {20240231, false, noon, 0, 0, false, 20240231},         // not a valid date
           {20240231, true, noon, 0, 20240311, true, 20240311},
           {0, true, noon, 1, 20240312, true, 20240311},  // the date is saved without the shift
       }) {
    SharedSave().Progress.DungeonTrustedDate = stored;
    Clock.Synced = synced;
    Clock.Time = now;
    Clock.AdditionalDays = shift;
    const ClockReading reading = Calendar.Reading();
    // The key 0 is no date, so it stands for a reading without one.
    EXPECT_EQ(reading.GenerationDate, DungeonDate::TryFromKey(day)) << stored << " " << day;
    EXPECT_EQ(reading.IsTrusted, isTrusted) << stored << " " << day;
    EXPECT_EQ(Trusted(), after);
  }
}

TEST_F(DungeonCalendarTest, TellsOfNewDaysAndWeeks) {
  int changes = 0;
  Calendar.Changed.Add(&Calendar, [&] { ++changes; });
  auto changesWithin = [&](double seconds) {
    changes = 0;
    Step(seconds);
    return changes;
  };
  Calendar.StartPolling();
  // A second start must neither poll twice nor raise the first news again.
  Calendar.StartPolling();
  EXPECT_EQ(std::exchange(changes, 0), 1) << "the first look is news, even of no date";
  EXPECT_EQ(Calendar.CurrentCycleId(), -1);
  EXPECT_EQ(changesWithin(11), 0);

  // A Sunday, one hour before midnight. Cycle 0 ends with it, so one hour is left, and the Monday
  // below begins cycle 1.
  Clock.Time = DateTime(2024, 1, 7, 23);
  Clock.Synced = true;
  EXPECT_EQ(changesWithin(6), 1);
  EXPECT_EQ(Calendar.CurrentCycleId(), 0);
  EXPECT_EQ(Calendar.UntilCycleReset(), TimeSpan(1, 0, 0));
  Clock.Time = DateTime(2024, 1, 8);
  EXPECT_EQ(changesWithin(6), 1);
  EXPECT_EQ(Calendar.CurrentCycleId(), 1);

  changes = 0;
  // The same length as before, so there is no news.
  Calendar.SetCycle({.LengthDays = 7});
  EXPECT_EQ(changes, 0);
  Calendar.SetCycle({.LengthDays = 14});
  EXPECT_EQ(changes, 1);
  // Counted from 1 January, the 8th is day 7, and 7 / 14 gives cycle 0. 28 February is day 58, and
  // 58 / 14 gives cycle 4 further down.
  EXPECT_EQ(Calendar.CurrentCycleId(), 0);
  Calendar.SetDebugDate(true, {2024, 2, 30});  // which doesn't exist
  EXPECT_EQ(Calendar.Reading().GenerationDate, DungeonDate(2024, 1, 8));
  Calendar.SetDebugDate(true, {2024, 2, 28});
  EXPECT_EQ(Calendar.CurrentCycleId(), 4);

  Calendar.StopPolling();
  Clock.Time = DateTime(2024, 5, 1);
  // Leaving the debug date may itself be news. That is not counted, as changesWithin sets the
  // count to zero before it steps.
  Calendar.SetDebugDate(false, {});
  EXPECT_EQ(changesWithin(11), 0);
}
}  // namespace
