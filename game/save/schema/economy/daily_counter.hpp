// How often something was done today.
#pragma once
#include "game/core/encrypted_property.hpp"

struct DailyCounter : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  EncryptedProperty_Int Count{this, "Count"}, Day{this, "Day"};

  // Returns the count of the day, which is 0 until the first Increment. `now` is local time. A clock that was set back
  // doesn't start a new day.
  int CountFor(DateTime now) const { return Day < DayStamp(now) ? 0 : Count.Value(); }
  void Increment(DateTime now);

  static int DayStamp(DateTime date) { return date.Year() * 10000 + date.Month() * 100 + date.Day(); }  // 20240305
};
