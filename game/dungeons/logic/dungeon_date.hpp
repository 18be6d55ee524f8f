// A calendar day, with neither time nor time zone. Seeds and saves use its Key.
#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/date_time.hpp"

struct DungeonDate {
  int Year = 0, Month = 0, Day = 0;

  static constexpr DungeonDate FromKey(int yyyymmdd) {  // unchecked: use TryFromKey for untrusted numbers
    return {yyyymmdd / 10000, yyyymmdd / 100 % 100, yyyymmdd % 100};
  }
  static std::optional<DungeonDate> TryFromKey(int yyyymmdd);  // nullopt for 0 and any other number that is no day
  static DungeonDate FromDateTime(DateTime moment) { return {moment.Year(), moment.Month(), moment.Day()}; }
  static DungeonDate FromDayNumber(int64_t dayNumber);  // throws std::out_of_range outside the years 1 to 9999

  constexpr int Key() const { return Year * 10000 + Month * 100 + Day; }
  bool IsValid() const;

  // These throw std::out_of_range for a day that isn't in the calendar.
  int DayNumber() const;  // days since 0001-01-01
  DungeonDate AddDays(int days) const { return FromDayNumber(int64_t(DayNumber()) + days); }
  int DaysSince(DungeonDate earlier) const { return DayNumber() - earlier.DayNumber(); }
  DateTime ToDateTime() const { return DateTime(Year, Month, Day); }

  std::string ToString() const;  // 2025-03-05

  friend constexpr bool operator==(DungeonDate, DungeonDate) = default;
  friend constexpr auto operator<=>(DungeonDate a, DungeonDate b) { return a.Key() <=> b.Key(); }
};
