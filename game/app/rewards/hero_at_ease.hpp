// Windows that the world opens, such as what a boss or an errand has brought, take the player out of nothing.
#pragma once
#include "engine/core/task.hpp"

// Ends once the hero neither fights, leaps, lies defeated nor listens, and no window is open; a visit to the menu lasts
// as long as it may. Cancelled if another hero is played by then. Of several who wait, one goes on at a time if he
// opens his window at once.
Task<> UntilHeroAtEase(double delay = 0);
