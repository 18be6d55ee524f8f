// Dates and spans counted in ticks of 100 nanoseconds.
#pragma once
#include <compare>
#include <cstdint>
#include <string>

class TimeSpan {
 public:
  static constexpr int64_t TicksPerMillisecond = 10'000, TicksPerSecond = 10'000'000,
                           TicksPerMinute = 60 * TicksPerSecond, TicksPerHour = 60 * TicksPerMinute,
                           TicksPerDay = 24 * TicksPerHour;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : _ticks(ticks) {}
  constexpr TimeSpan(int hours, int minutes, int seconds) : TimeSpan(0, hours, minutes, seconds) {}
  constexpr TimeSpan(int days, int hours, int minutes, int seconds, int milliseconds = 0)
      : _ticks(days * TicksPerDay + hours * TicksPerHour + minutes * TicksPerMinute + seconds * TicksPerSecond +
               milliseconds * TicksPerMillisecond) {}

  // Rounded to whole milliseconds, and clamped to the range of a TimeSpan.
  static TimeSpan FromDays(double days);
  static TimeSpan FromHours(double hours);
  static TimeSpan FromMinutes(double minutes);
  static TimeSpan FromSeconds(double seconds);

  constexpr int64_t Ticks() const { return _ticks; }
  constexpr double TotalHours() const { return double(_ticks) / double(TicksPerHour); }
  constexpr double TotalMinutes() const { return double(_ticks) / double(TicksPerMinute); }
  constexpr double TotalSeconds() const { return double(_ticks) / double(TicksPerSecond); }
  constexpr double TotalMilliseconds() const { return double(_ticks) / double(TicksPerMillisecond); }

  // The parts of "days.hours:minutes:seconds", each with the sign of the whole.
  constexpr int Days() const { return int(_ticks / TicksPerDay); }
  constexpr int Hours() const { return int(_ticks / TicksPerHour % 24); }
  constexpr int Minutes() const { return int(_ticks / TicksPerMinute % 60); }
  constexpr int Seconds() const { return int(_ticks / TicksPerSecond % 60); }
  constexpr int Milliseconds() const { return int(_ticks / TicksPerMillisecond % 1000); }

  friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a._ticks + b._ticks); }
  friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a._ticks - b._ticks); }
  friend constexpr TimeSpan operator-(TimeSpan a) { return TimeSpan(-a._ticks); }
  friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

 private:
  int64_t _ticks = 0;
};

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };
enum class DayOfWeek : uint8_t { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A moment from the year 1 to 9999. Kind says what clock it was read from; comparing and subtracting ignore it.
class DateTime {
 public:
  constexpr DateTime() = default;                                                   // 0001-01-01 00:00
  explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified);  // throws std::out_of_range
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0,
           DateTimeKind kind = DateTimeKind::Unspecified);

  static DateTime Min() { return DateTime(); }
  static DateTime Max();
  static DateTime UnixEpoch();  // 1970-01-01, Utc
  static DateTime UtcNow();     // the machine's clock; rules of the game use an IDateTimeProvider
  static DateTime Now();        // the same in the machine's time zone

  constexpr int64_t Ticks() const { return _ticks; }
  constexpr DateTimeKind Kind() const { return _kind; }
  DateTime WithKind(DateTimeKind kind) const { return DateTime(_ticks, kind); }

  int Year() const, Month() const, Day() const;
  int Hour() const, Minute() const, Second() const, Millisecond() const;
  int DayOfYear() const;  // from 1
  ::DayOfWeek DayOfWeek() const;
  DateTime Date() const;  // midnight of the day
  TimeSpan TimeOfDay() const;

  DateTime AddDays(double days) const;  // these four round what they add to whole milliseconds
  DateTime AddHours(double hours) const;
  DateTime AddMinutes(double minutes) const;
  DateTime AddSeconds(double seconds) const;
  DateTime AddMonths(int months) const;  // clamps the day to the month's last day
  DateTime AddYears(int years) const { return AddMonths(12 * years); }

  static int DaysInMonth(int year, int month);

  friend DateTime operator+(DateTime a, TimeSpan b) { return DateTime(a._ticks + b.Ticks(), a._kind); }
  friend DateTime operator-(DateTime a, TimeSpan b) { return DateTime(a._ticks - b.Ticks(), a._kind); }
  friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a._ticks - b._ticks); }
  friend constexpr bool operator==(DateTime a, DateTime b) { return a._ticks == b._ticks; }
  friend constexpr auto operator<=>(DateTime a, DateTime b) { return a._ticks <=> b._ticks; }

 private:
  int64_t _ticks = 0;
  DateTimeKind _kind = DateTimeKind::Unspecified;
};
