// Repeatable Guids, for runs that must repeat: some random choices follow from a Guid, as those of an item's seals.
#pragma once
#include <cstdint>

// From now on `Guid::New` returns the same sequence for the same two numbers, on this thread. Each start of the game on
// the same saves needs another `start`, or new things would get the Guids of saved ones.
void SeedNewGuids(uint64_t seed, uint32_t start);
