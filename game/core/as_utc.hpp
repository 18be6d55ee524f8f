// Converts local times to UTC.
#pragma once
#include "engine/core/date_time.hpp"

DateTime AsUtc(DateTime moment);  // a moment of unspecified kind counts as UTC
