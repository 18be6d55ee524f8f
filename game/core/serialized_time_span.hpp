// A duration as it is written in content files: `{"minutes": 90}`. So there may be more than 59 minutes.
#pragma once
#include "engine/core/date_time.hpp"

class Fields;

struct SerializedTimeSpan {
  int Days = 0, Hours = 0, Minutes = 0, Seconds = 0;

  constexpr SerializedTimeSpan() = default;
  constexpr SerializedTimeSpan(TimeSpan span)  // fractions of a second are dropped
      : Days(span.Days()), Hours(span.Hours()), Minutes(span.Minutes()), Seconds(span.Seconds()) {}

  TimeSpan Value() const;  // throws std::out_of_range if a TimeSpan can't be that long
  operator TimeSpan() const { return Value(); }

  void Describe(Fields& f);
};
