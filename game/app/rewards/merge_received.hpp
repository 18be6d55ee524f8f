// Sums up what was received, so that it is shown once for each kind.
#pragma once
#include "game/items/rewards_receiver_interface.hpp"

// What doesn't stack keeps its order. After it come money, then rewards that stack, then stacks of the inventory, each
// in the order of their first entry.
IRewardsReceiver::Items MergeReceived(const IRewardsReceiver::Items& received);
