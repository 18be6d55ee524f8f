// A duration as authors type it: `{"minutes": 90}`. Its parts need not be in their usual ranges.
#pragma once
#include "engine/core/date_time.hpp"

class Fields;

struct SerializedTimeSpan {
  int Days = 0, Hours = 0, Minutes = 0, Seconds = 0;

  constexpr SerializedTimeSpan() = default;
  constexpr SerializedTimeSpan(TimeSpan span)  // what is less than a second is dropped
      : Days(span.Days()), Hours(span.Hours()), Minutes(span.Minutes()), Seconds(span.Seconds()) {}

  TimeSpan Value() const;  // throws std::out_of_range if no span is that long
  operator TimeSpan() const { return Value(); }

  void Describe(Fields& f);
};
