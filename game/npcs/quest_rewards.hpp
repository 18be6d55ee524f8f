// What people give for a quest. The items say so, and by whom.
#pragma once
#include <string>
#include <vector>

#include "engine/core/task.hpp"
#include "game/items/rewards_receiver_interface.hpp"

// Received when this returns. Then, at a calm moment, shown until the player closes the window. `person` is the class
// of who gives it. Call it only if `UpdateQuest` says that the quest has changed: that makes it come once.
Task<> GrantQuestRewards(std::vector<Reward> rewards, std::string person);

// The same, and then the store's question for a review.
Task<> GrantQuestRewardsAndAskForReview(std::vector<Reward> rewards, std::string person);

// The two halves, for those who give at once but want to have their say before it is shown.
std::vector<Ptr<IInventoryItem>> ReceiveQuestRewards(const std::vector<Reward>& rewards, std::string_view person);
Task<> ShowReceivedItems(std::vector<Ptr<IInventoryItem>> received, Showing when = Showing::AtEase);
