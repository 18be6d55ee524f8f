// Localised texts in capitals, or with a small first letter, by the rules of their language.
#pragma once
#include "engine/localisation/loc_string.hpp"

// The results can fill placeholders of another text.
Ptr<LocVariable> UpperCase(LocString text);
Ptr<LocVariable> WithinSentence(LocString text);  // "Pierce damage" becomes "pierce damage"
