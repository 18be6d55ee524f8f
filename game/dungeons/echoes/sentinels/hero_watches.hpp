#pragma once
#include "engine/math/vector.hpp"

// Whether the hero looks at a statue at this place, with no wall in between.
bool HeroWatches(Vec3 statue, float range);
