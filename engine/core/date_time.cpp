#include "engine/core/date_time.hpp"

#include <chrono>
#include <cmath>
#include <ctime>
#include <limits>
#include <stdexcept>

#include "engine/core/local_time.hpp"

namespace {
using namespace std::chrono;
constexpr int64_t MaxTicks = 3'155'378'975'999'999'999;  // the last tick of the year 9999
constexpr sys_days FirstDay = year{1} / 1 / 1;

TimeSpan FromUnits(double value, double millisecondsPerUnit) {
  double rounded = value * millisecondsPerUnit + (value >= 0 ? 0.5 : -0.5);
  constexpr double limit = double(std::numeric_limits<int64_t>::max() / TimeSpan::TicksPerMillisecond);
  if (std::isnan(rounded)) throw std::invalid_argument("a time span that is not a number");
  if (rounded >= limit) return TimeSpan(std::numeric_limits<int64_t>::max());
  if (rounded <= -limit) return TimeSpan(std::numeric_limits<int64_t>::min());
  return TimeSpan(int64_t(rounded) * TimeSpan::TicksPerMillisecond);
}

year_month_day CalendarDay(int64_t ticks) { return FirstDay + days(ticks / TimeSpan::TicksPerDay); }

int64_t TicksOf(int y, int m, int d) {
  year_month_day day{year(y), month(unsigned(m)), std::chrono::day(unsigned(d))};
  if (y < 1 || y > 9999 || m < 1 || m > 12 || d < 1 || d > 31 || !day.ok()) throw std::out_of_range("no such date");
  return (sys_days(day) - FirstDay).count() * TimeSpan::TicksPerDay;
}
}  // namespace

TimeSpan TimeSpan::FromDays(double v) { return FromUnits(v, 86'400'000); }
TimeSpan TimeSpan::FromHours(double v) { return FromUnits(v, 3'600'000); }
TimeSpan TimeSpan::FromMinutes(double v) { return FromUnits(v, 60'000); }
TimeSpan TimeSpan::FromSeconds(double v) { return FromUnits(v, 1000); }

DateTime::DateTime(int64_t ticks, DateTimeKind kind) : _ticks(ticks), _kind(kind) {
  if (ticks < 0 || ticks > MaxTicks) throw std::out_of_range("a date outside the years 1 to 9999");
}
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond, DateTimeKind kind)
    : _ticks(TicksOf(year, month, day) + TimeSpan(0, hour, minute, second, millisecond).Ticks()), _kind(kind) {
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59 || millisecond < 0 ||
      millisecond > 999)
    throw std::out_of_range("no such time of day");
}

DateTime DateTime::Max() { return DateTime(MaxTicks); }
DateTime DateTime::UnixEpoch() { return DateTime(1970, 1, 1, 0, 0, 0, 0, DateTimeKind::Utc); }
DateTime DateTime::UtcNow() {
  auto since =
      duration_cast<duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>>(system_clock::now().time_since_epoch());
  return UnixEpoch() + TimeSpan(since.count());
}
DateTime DateTime::Now() { return ToLocal(UtcNow()); }

DateTime ToLocal(DateTime utc) {
  const time_t seconds = (utc - DateTime::UnixEpoch()).Ticks() / TimeSpan::TicksPerSecond;
  tm local{};
  localtime_r(&seconds, &local);
  return (utc + TimeSpan(0, 0, int(local.tm_gmtoff))).WithKind(DateTimeKind::Local);
}

int DateTime::Year() const { return int(CalendarDay(_ticks).year()); }
int DateTime::Month() const { return int(unsigned(CalendarDay(_ticks).month())); }
int DateTime::Day() const { return int(unsigned(CalendarDay(_ticks).day())); }
int DateTime::Hour() const { return TimeSpan(_ticks).Hours(); }
int DateTime::Minute() const { return TimeSpan(_ticks).Minutes(); }
int DateTime::Second() const { return TimeSpan(_ticks).Seconds(); }
int DateTime::Millisecond() const { return TimeSpan(_ticks).Milliseconds(); }
int DateTime::DayOfYear() const { return int((_ticks - TicksOf(Year(), 1, 1)) / TimeSpan::TicksPerDay) + 1; }
::DayOfWeek DateTime::DayOfWeek() const { return ::DayOfWeek((_ticks / TimeSpan::TicksPerDay + 1) % 7); }
DateTime DateTime::Date() const { return DateTime(_ticks - _ticks % TimeSpan::TicksPerDay, _kind); }
TimeSpan DateTime::TimeOfDay() const { return TimeSpan(_ticks % TimeSpan::TicksPerDay); }

DateTime DateTime::AddDays(double v) const { return *this + TimeSpan::FromDays(v); }
DateTime DateTime::AddHours(double v) const { return *this + TimeSpan::FromHours(v); }
DateTime DateTime::AddMinutes(double v) const { return *this + TimeSpan::FromMinutes(v); }
DateTime DateTime::AddSeconds(double v) const { return *this + TimeSpan::FromSeconds(v); }
DateTime DateTime::AddMonths(int months) const {
  int all = Year() * 12 + Month() - 1 + months, year = all / 12, month = all % 12 + 1;
  if (year < 1 || year > 9999) throw std::out_of_range("a date outside the years 1 to 9999");
  return DateTime(TicksOf(year, month, std::min(Day(), DaysInMonth(year, month))) + TimeOfDay().Ticks(), _kind);
}

int DateTime::DaysInMonth(int y, int m) { return int(unsigned((year(y) / month(unsigned(m)) / last).day())); }
