// The day and week of the dungeons.
#pragma once
#include "engine/core/event.hpp"
#include "game/dungeons/logic/week/cycle_math.hpp"
#include "game/dungeons/logic/week/trusted_clock.hpp"

// Cycle can be read through a const calendar; the other calls need a mutable one. Cycle returns a
// reference, so its settings must outlive the call.
class IDungeonCalendar {
 public:
  virtual ~IDungeonCalendar() = default;

  Event<> Changed;
  virtual ClockReading Reading() = 0;
  virtual const CycleSettings& Cycle() const = 0;
  virtual int CurrentCycleId() = 0;
  virtual TimeSpan UntilCycleReset() = 0;
  virtual void SetDebugDate(bool enabled, DungeonDate date) = 0;
};
