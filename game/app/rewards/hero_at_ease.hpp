// Lets windows that the world opens, such as the rewards of a boss or an errand, wait until they interrupt nothing.
#pragma once
#include "engine/core/task.hpp"

// Waits `delay` seconds, and then until the hero is alive, on the ground, not hunted and not in a dialogue, and no
// window or loading screen is open. Keeps waiting while the player is in the menu. Throws Cancelled if another hero is
// selected or this one is deleted. If several callers wait, they continue one at a time, provided that each opens its
// window at once.
Task<> UntilHeroAtEase(double delay = 0);
