// Before an amount that doesn't suffice. Pure red would be lost on dark ground.
#pragma once
#include <string_view>

inline constexpr std::string_view ShortAmount = "<color=#ff7361>";
