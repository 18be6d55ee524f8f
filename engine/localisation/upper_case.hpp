// A localised text in other letters, as its language has them.
#pragma once
#include "engine/localisation/loc_string.hpp"

// Both stand at a place of another text.
Ptr<LocVariable> UpperCase(LocString text);
Ptr<LocVariable> WithinSentence(LocString text);  // it begins small: "takes pierce damage"
