/*
 * Turns dates into cycle numbers and back by counting days from EpochMonday. Every calculation
 * goes through Length, which rejects a length below 1 before anything is divided or multiplied by
 * it.
 */
#include "game/dungeons/logic/week/cycle_math.hpp"

#include <stdexcept>

int CycleMath::Length(const CycleSettings& settings) {
  if (settings.LengthDays < 1) throw std::invalid_argument("cycle length must be at least one day");
  return settings.LengthDays;
}

int CycleMath::CycleId(DungeonDate date, const CycleSettings& settings) {
  int length = Length(settings), days = date.DaysSince(settings.EpochMonday);
  // Rounds down, where C++ division rounds toward zero. With 7 days, day -1 gives 0 - 1 = -1 and
  // day -7 gives -1 - 0 = -1, so the days before the epoch form full cycles too.
  return days / length - (days % length < 0);
}

DungeonDate CycleMath::CycleStart(int cycleId, const CycleSettings& settings) {
  // Widened before the multiplication, so that a large cycle id can't overflow int.
  return DungeonDate::FromDayNumber(settings.EpochMonday.DayNumber() + int64_t(cycleId) * Length(settings));
}

DungeonDate CycleMath::PlanDate(DungeonDate date, const CycleSettings& settings) {
  return CycleStart(CycleId(date, settings), settings);
}

DungeonDate CycleMath::NextCycleStart(DungeonDate date, const CycleSettings& settings) {
  return CycleStart(CycleId(date, settings) + 1, settings);
}

TimeSpan CycleMath::UntilCycleReset(DateTime trustedLocalNow, const CycleSettings& settings) {
  return NextCycleStart(DungeonDate::FromDateTime(trustedLocalNow), settings).ToDateTime() - trustedLocalNow;
}
