// A localised text in capitals, as its language makes them.
#pragma once
#include "engine/localisation/loc_string.hpp"

Ptr<LocVariable> UpperCase(LocString text);  // to stand at a place of another text
