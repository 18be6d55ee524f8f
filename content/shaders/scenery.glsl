// Lit like all else, for what is tall enough to hide the hero.
#define OPENS_FOR_HERO
#include "lit.glsl"
