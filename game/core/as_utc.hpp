// A moment on the clock of the whole world, whichever clock it was read from.
#pragma once
#include "engine/core/date_time.hpp"

DateTime AsUtc(DateTime moment);  // one that doesn't say which clock is taken as Utc
