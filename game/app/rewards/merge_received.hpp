// Merges the money and the stackable items that were received, so that each kind is shown only once.
#pragma once
#include "game/items/rewards_receiver_interface.hpp"

// Returns the items that don't stack, in their old order, and after them money, stackable rewards and stacks of the
// inventory, each in the order of their first entry.
IRewardsReceiver::Items MergeReceived(const IRewardsReceiver::Items& received);
