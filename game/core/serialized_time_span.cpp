/*
 * Turns the four parts into one TimeSpan, and gives them their names in content files.
 */
#include "game/core/serialized_time_span.hpp"

#include <limits>
#include <stdexcept>

#include "engine/data/fields.hpp"

TimeSpan SerializedTimeSpan::Value() const {
  constexpr int64_t MostSeconds = std::numeric_limits<int64_t>::max() / TimeSpan::TicksPerSecond;
  // In 64 bits no int values can overflow this sum; 90 minutes make 5400 seconds.
  const int64_t seconds = ((int64_t(Days) * 24 + Hours) * 60 + Minutes) * 60 + Seconds;
  // Must come before the multiplication, which could overflow.
  if (std::abs(seconds) > MostSeconds) throw std::out_of_range("the duration is too long");
  return TimeSpan(seconds * TimeSpan::TicksPerSecond);
}

void SerializedTimeSpan::Describe(Fields& f) {
  f("days", Days);
  f("hours", Hours);
  f("minutes", Minutes);
  f("seconds", Seconds);
}
