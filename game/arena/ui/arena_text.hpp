// The words of the arena's banners, counter and window.
#pragma once
#include "engine/localisation/loc_string.hpp"

template <class... Numbers> LocString ArenaText(Name key, Numbers... values) { return {"Master", key, values...}; }
