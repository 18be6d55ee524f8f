// Texts for the time that is left.
#pragma once
#include <fmt/format.h>

#include <algorithm>
#include <string>

#include "engine/core/date_time.hpp"
#include "engine/localisation/loc_string.hpp"

// Returns a text like "26:03:04", with hours beyond 24. A negative time gives "00:00:00".
inline std::string CountdownText(TimeSpan left) {
  left = std::max(left, TimeSpan());
  return fmt::format("{:02}:{:02}:{:02}", left.Ticks() / TimeSpan::TicksPerHour, left.Minutes(), left.Seconds());
}

// Returns a text like "2d:5h", or on the last day "5h:7m", or in the last hour "7m:3s".
inline std::string ShortCountdownText(TimeSpan left) {
  left = std::max(left, TimeSpan());
  if (left.Days() > 0) return LocString("Master", "{0}d:{1}h", left.Days(), left.Hours()).Resolve();
  if (left.Hours() > 0) return LocString("Master", "{0}h:{1}m", left.Hours(), left.Minutes()).Resolve();
  return LocString("Master", "{0}m:{1}s", left.Minutes(), left.Seconds()).Resolve();
}
