#pragma once
#include "engine/localisation/loc_string.hpp"

// Shows the text in the warning popup, if there is one.
void TellHero(const LocString& news);
void TellHero(Name key);  // `key` is an entry of the table "Master"
