/*
 * Converts days between keys, day numbers and text, and leaves the calendar's rules to DateTime.
 */
#include "game/dungeons/logic/dungeon_date.hpp"

#include <stdexcept>

#include <fmt/format.h>

std::optional<DungeonDate> DungeonDate::TryFromKey(int yyyymmdd) {
  // For example, 20250230 splits into 2025, 2 and 30, and fails because that February has 28 days.
  const DungeonDate day = FromKey(yyyymmdd);
  return day.IsValid() ? std::optional(day) : std::nullopt;
}

DungeonDate DungeonDate::FromDayNumber(int64_t dayNumber) {
  // Checked before the multiplication below, which could overflow for a huge number.
  if (dayNumber < 0 || dayNumber > DateTime::Max().Ticks() / TimeSpan::TicksPerDay)
    throw std::out_of_range("dayNumber: a date outside the years 1 to 9999");
  return FromDateTime(DateTime(dayNumber * TimeSpan::TicksPerDay));
}

bool DungeonDate::IsValid() const {
  return Year >= 1 && Year <= 9999 && Month >= 1 && Month <= 12 && Day >= 1 &&
         Day <= DateTime::DaysInMonth(Year, Month);
}

int DungeonDate::DayNumber() const { return int(ToDateTime().Ticks() / TimeSpan::TicksPerDay); }

std::string DungeonDate::ToString() const { return fmt::format("{:04}-{:02}-{:02}", Year, Month, Day); }
