#pragma once
#include "engine/core/date_time.hpp"

DateTime ToLocal(DateTime utc);  // in the machine's time zone, with the summer time of that day
