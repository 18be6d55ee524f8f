// Rewards that people give for quests. Equipment among them is marked as such, with the name of the giver's class.
#pragma once
#include <string>
#include <vector>

#include "engine/core/task.hpp"
#include "game/items/rewards_receiver_interface.hpp"

// Gives the rewards to the hero at once, and shows them at a calm moment. The task ends when the player closes the
// window. `person` is the name of the giver's class. Rewards that are given only once need a check before the call:
// usually whether `MarkCompleted` has returned true.
Task<> GrantQuestRewards(std::vector<Reward> rewards, std::string person);

// Like GrantQuestRewards, but then asks the player to review the game in the store.
Task<> GrantQuestRewardsAndAskForReview(std::vector<Reward> rewards, std::string person);

// The two steps of GrantQuestRewards, for people who give the rewards at once but speak before the window opens.
std::vector<Ptr<IInventoryItem>> ReceiveQuestRewards(const std::vector<Reward>& rewards, std::string_view person);
Task<> ShowReceivedItems(std::vector<Ptr<IInventoryItem>> received, Showing when = Showing::AtEase);
