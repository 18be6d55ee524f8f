// Exchanges between the hero's save and the shared save: moved items, and payments from one for something in the other.
#pragma once
#include "engine/core/function_ref.hpp"

// Checks first that both saves can be written: if not, shows an error to the player and returns false. Otherwise runs
// `deal`, then writes both saves to the disk. `deal` must make all changes at once, without waiting.
bool SaveDeal(FunctionRef<void()> deal);

// Returns false if the hero's file couldn't be read. Then everything that he gets is lost when the game ends.
bool IsHeroSaved();
