// What passes between the hero and that which all heroes share, or is paid by the one and received by the other.
#pragma once
#include "engine/core/function_ref.hpp"

// `deal` does the whole of it at once, without waiting. When this returns, both sides are on the disk. While either of
// them can't be saved the deal is refused: the player is told so, nothing has changed, and the answer is false.
bool SaveDeal(FunctionRef<void()> deal);

// False if his file couldn't be read: what he gets then is gone when the game ends.
bool IsHeroSaved();
