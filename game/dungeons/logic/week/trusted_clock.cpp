/*
 * Turns a synchronised time and the last saved day into the current day, and tells whether that
 * day should be saved.
 */
#include "game/dungeons/logic/week/trusted_clock.hpp"

ClockReading TrustedClock::Resolve(std::optional<DateTime> syncedLocalNow, std::optional<DungeonDate> lastTrustedDate) {
  if (syncedLocalNow) {
    DungeonDate today = DungeonDate::FromDateTime(*syncedLocalNow);
    if (!lastTrustedDate || today >= *lastTrustedDate) return {today, *syncedLocalNow, true};
  }
  if (!lastTrustedDate) return {};
  // A synchronised clock behind the saved day keeps `IsTrusted`, but the day stays at the saved
  // one.
  return {lastTrustedDate, lastTrustedDate->ToDateTime(), syncedLocalNow.has_value()};
}

bool TrustedClock::ShouldStore(const ClockReading& reading, std::optional<DungeonDate> lastTrustedDate) {
  return reading.IsTrusted && reading.GenerationDate &&
         (!lastTrustedDate || *lastTrustedDate < *reading.GenerationDate);
}
