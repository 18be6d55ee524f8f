// The weekly cycles that a dungeon's plans, stars and rewards belong to.
#pragma once
#include "engine/core/date_time.hpp"
#include "game/dungeons/logic/dungeon_date.hpp"

struct CycleSettings {
  static constexpr DungeonDate DefaultEpochMonday{2024, 1, 1};

  int LengthDays = 7;
  DungeonDate EpochMonday = DefaultEpochMonday;  // the first day of cycle 0

  friend bool operator==(const CycleSettings&, const CycleSettings&) = default;
};

// All of these throw std::invalid_argument when a cycle has no days.
namespace CycleMath {
int Length(const CycleSettings& settings);
int CycleId(DungeonDate date, const CycleSettings& settings);  // negative before the epoch
DungeonDate CycleStart(int cycleId, const CycleSettings& settings);
DungeonDate PlanDate(DungeonDate date, const CycleSettings& settings);  // the first day of the date's cycle
DungeonDate NextCycleStart(DungeonDate date, const CycleSettings& settings);
TimeSpan UntilCycleReset(DateTime trustedLocalNow, const CycleSettings& settings);
}  // namespace CycleMath
