// Rocks: each of their faces is flat, and layers run through them as through the cliffs.
#define OPENS_FOR_HERO
#define OF_ROCK
#include "lit.glsl"
