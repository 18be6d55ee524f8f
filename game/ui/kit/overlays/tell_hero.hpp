#pragma once
#include "engine/localisation/loc_string.hpp"

void TellHero(const LocString& news);  // in the warning popup, as long as there is one
