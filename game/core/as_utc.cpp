/*
 * Finds the offset of the local time zone at the given moment by reading the same clock time once
 * as UTC and once as local time.
 */
#include "game/core/as_utc.hpp"

#include <ctime>

DateTime AsUtc(DateTime moment) {
  if (moment.Kind() != DateTimeKind::Local) return moment.WithKind(DateTimeKind::Utc);
  const std::time_t onTheWall = (moment - DateTime::UnixEpoch()).Ticks() / TimeSpan::TicksPerSecond;
  std::tm parts{};
  gmtime_r(&onTheWall, &parts);
  parts.tm_isdst = -1;  // unknown: mktime follows the rules of the time zone
  // At UTC+2, 12:00 on the wall is 10:00 UTC, so the difference is 7200 s and subtracting it gives
  // 10:00.
  return (moment - TimeSpan::FromSeconds(std::difftime(onTheWall, std::mktime(&parts)))).WithKind(DateTimeKind::Utc);
}
