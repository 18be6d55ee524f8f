// The colour tag for a number that is a problem: a price that the player can't pay, too few items, a full bag. Pure red
// would be hard to read on a dark background.
#pragma once
#include <string_view>

inline constexpr std::string_view ShortAmount = "<color=#ff7361>";
