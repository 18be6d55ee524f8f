// What day it is in the dungeons, and in what weekly cycle that day lies. The device's clock isn't trusted: without a
// synchronised one, the latest trusted day applies.
#pragma once
#include <optional>

#include "engine/core/core.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"

class DungeonCalendar : public Entity, public IDungeonCalendar {
 public:
  static constexpr double PollInterval = 5;  // seconds of real time

  ClockReading Reading() override;  // may store a later trusted day
  const CycleSettings& Cycle() const override { return _cycle; }
  int CurrentCycleId() override;                               // -1 without a date
  TimeSpan UntilCycleReset() override;                         // zero unless the clock is trusted
  void SetDebugDate(bool enabled, DungeonDate date) override;  // an invalid day disables it, too
  void SetCycle(const CycleSettings& cycle);                   // from the rewards table of a dungeon

  // Polling raises `Changed` a few seconds after a new day or week has begun, or the clock has become trusted.
  void StartPolling();
  void StopPolling();

 private:
  struct Look {
    bool IsTrusted = false;
    std::optional<DungeonDate> Date;
    int CycleId = 0;
    friend bool operator==(const Look&, const Look&) = default;
  };

  int CycleIdOf(const ClockReading& reading) const;
  Task<> Poll(CancelToken token);
  void LookAtTheClock();

  CycleSettings _cycle;
  std::optional<DungeonDate> _debugDate;
  CancelSource _polling;
  Look _last;
};
