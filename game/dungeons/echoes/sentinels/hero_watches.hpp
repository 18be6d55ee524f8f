#pragma once
#include "engine/math/vector.hpp"

// Whether the hero looks at a statue that stands there, with no wall between their eyes.
bool HeroWatches(Vec3 statue, float range);
