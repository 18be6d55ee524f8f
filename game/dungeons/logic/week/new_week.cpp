/*
 * Prepares what the player is told about the change of week. `Pick` chooses the kind of notice,
 * then `Plan` describes the step from the notice's old week to the current one, or `ThisWeek` the
 * current one alone. Both count days from the start of a cycle.
 */
#include "game/dungeons/logic/week/new_week.hpp"

#include <algorithm>
#include <limits>

namespace {
constexpr int LastDay = 6, MiddleDay = 3;
}  // namespace

// The first missed week is the ordinary step from old to new, so 1 missed week gives 0 extra
// flips, 2 give 1, and 3 or more give 2.
int NewWeekPlan::ExtraFlips() const { return std::clamp(WeeksMissed - 1, 0, 2); }

WeekNoticeKind NewWeek::Pick(bool hasPendingNotice, bool seen, bool weekFlippedWhileOpen) {
  if (hasPendingNotice || weekFlippedWhileOpen) return WeekNoticeKind::NewWeek;
  return seen ? WeekNoticeKind::None : WeekNoticeKind::ThisWeek;
}

NewWeekNotice NewWeek::EmptyLastWeek(int currentCycleId) { return {currentCycleId - 1, 0, std::nullopt}; }

NewWeekPlan NewWeek::ThisWeek(DungeonDate today, const CycleSettings& settings) {
  DungeonDate start = CycleMath::PlanDate(today, settings);
  return {.OldWeekStart = start, .NewWeekStart = start, .Today = DayIndex(today, start)};
}

NewWeekPlan NewWeek::Plan(const NewWeekNotice& notice, DungeonDate today, const CycleSettings& settings,
                          bool weekFlippedWhileOpen) {
  int cycle = CycleMath::CycleId(today, settings);
  DungeonDate start = CycleMath::CycleStart(cycle, settings);
  return {
      .WeeksMissed = WeeksMissed(notice.OldCycleId, cycle),
      .OldStars = std::max(0, notice.OldStars),
      .OldWeekStart = CycleMath::CycleStart(notice.OldCycleId, settings),
      .NewWeekStart = start,
      .MarkerStartDay = weekFlippedWhileOpen ? LastDay : MarkerStartDay(notice, settings),
      .Today = DayIndex(today, start),
  };
}

int NewWeek::DayIndex(DungeonDate date, DungeonDate weekStart) {
  return std::clamp(date.DaysSince(weekStart), 0, LastDay);
}

int NewWeek::WeeksMissed(int oldCycleId, int currentCycleId) {
  // From cycle 10 to 13 is 3. An equal or later old cycle still counts as 1.
  return int(std::clamp<int64_t>(int64_t(currentCycleId) - oldCycleId, 1, std::numeric_limits<int>::max()));
}

int NewWeek::MarkerStartDay(const NewWeekNotice& notice, const CycleSettings& settings) {
  // Without a visit in the old week itself, the marker starts in the middle. A visit on day 5
  // starts it on day 5, one on day 1 still on day 3.
  if (!notice.LastVisit || CycleMath::CycleId(*notice.LastVisit, settings) != notice.OldCycleId) return MiddleDay;
  return std::max(MiddleDay, DayIndex(*notice.LastVisit, CycleMath::CycleStart(notice.OldCycleId, settings)));
}
