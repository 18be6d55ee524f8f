// For runs that must repeat: what is rolled for a new item follows from its key.
#pragma once
#include <cstdint>

// From now on `Guid::New` gives this thread the same ones for the same two numbers. Whoever starts the game again on
// the same saves must pass another `start`, or new things would get the keys of saved ones.
void SeedNewGuids(uint64_t seed, uint32_t start);
