// What day it is in the dungeons. The player can set the device's clock, so only a synchronised one is trusted, and the
// last trusted day, which the game saves, never goes back.
#pragma once
#include <optional>

#include "engine/core/date_time.hpp"
#include "game/dungeons/logic/dungeon_date.hpp"

struct ClockReading {
  std::optional<DungeonDate> GenerationDate;  // the current day of plans and cycles, if any is known
  DateTime TrustedLocalNow;                   // for the countdown to the next cycle
  bool IsTrusted = false;

  bool CanClaim() const { return IsTrusted; }
  bool CanAdvanceCycle() const { return IsTrusted; }

  friend bool operator==(const ClockReading&, const ClockReading&) = default;
};

namespace TrustedClock {
// Without a synchronised time, returns the last trusted day with `IsTrusted` false.
ClockReading Resolve(std::optional<DateTime> syncedLocalNow, std::optional<DungeonDate> lastTrustedDate);

// Whether the reading's day becomes the last trusted one.
bool ShouldStore(const ClockReading& reading, std::optional<DungeonDate> lastTrustedDate);
}  // namespace TrustedClock
