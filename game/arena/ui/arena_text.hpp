// Returns a text of the arena's UI by its key.
#pragma once
#include "engine/localisation/loc_string.hpp"

template <class... Numbers> LocString ArenaText(Name key, Numbers... values) { return {"Master", key, values...}; }
