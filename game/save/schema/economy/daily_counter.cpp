#include "game/save/schema/economy/daily_counter.hpp"

void DailyCounter::Increment(DateTime now) {
  if (const int today = DayStamp(now); Day < today) {
    Day = today;
    Count = 0;
  }
  Count += 1;
}
