// The colour tag for an amount that is too small. Pure red would be hard to read on a dark background.
#pragma once
#include <string_view>

inline constexpr std::string_view ShortAmount = "<color=#ff7361>";
