// What the dungeon window tells the player about a week that has ended, and about the current one.
#pragma once
#include <optional>

#include "game/dungeons/logic/week/cycle_math.hpp"

// What a week leaves behind when its progress is wiped. Saved for each dungeon until the player has seen it.
struct NewWeekNotice {
  int OldCycleId = 0;
  int OldStars = 0;
  std::optional<DungeonDate> LastVisit;  // a valid day, or nullopt

  NewWeekNotice() = default;
  NewWeekNotice(int oldCycleId, int oldStars, std::optional<DungeonDate> lastVisit)
      : OldCycleId(oldCycleId),
        OldStars(oldStars),
        LastVisit(lastVisit && lastVisit->IsValid() ? lastVisit : std::nullopt) {}

  friend bool operator==(const NewWeekNotice&, const NewWeekNotice&) = default;
};

enum class WeekNoticeKind { None, NewWeek, ThisWeek };

struct NewWeekPlan {
  int WeeksMissed = 0;  // at least 1 if a new week is announced
  int OldStars = 0;
  DungeonDate OldWeekStart, NewWeekStart;
  int MarkerStartDay = 0;  // where in the old week the day marker starts, from 0
  int Today = 0;           // the day of the current week, from 0

  int DaysLeft() const { return 7 - Today; }

  // How many missed weeks are shown between the old week and the new one (at most 2), and which ones.
  int ExtraFlips() const;
  int ExtraFlipWeeksAgo(int flip) const { return ExtraFlips() - flip; }
  DungeonDate ExtraFlipWeekStart(int flip) const { return NewWeekStart.AddDays(-7 * ExtraFlipWeeksAgo(flip)); }

  friend bool operator==(const NewWeekPlan&, const NewWeekPlan&) = default;
};

namespace NewWeek {
WeekNoticeKind Pick(bool hasPendingNotice, bool seen, bool weekFlippedWhileOpen);
NewWeekNotice EmptyLastWeek(int currentCycleId);  // for a week that ended without progress

NewWeekPlan ThisWeek(DungeonDate today, const CycleSettings& settings);
NewWeekPlan Plan(const NewWeekNotice& notice, DungeonDate today, const CycleSettings& settings,
                 bool weekFlippedWhileOpen);

int DayIndex(DungeonDate date, DungeonDate weekStart);  // 0 to 6
int WeeksMissed(int oldCycleId, int currentCycleId);    // at least 1
int MarkerStartDay(const NewWeekNotice& notice, const CycleSettings& settings);
}  // namespace NewWeek
