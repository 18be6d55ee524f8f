#pragma once
#include "engine/localisation/loc_string.hpp"

// In the warning popup, as long as there is one.
void TellHero(const LocString& news);
void TellHero(Name key);  // of the game's own table of texts
