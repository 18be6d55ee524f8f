#include "game/npcs/quest_rewards.hpp"

#include "game/items/gifts.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"

Task<> GrantQuestRewards(std::vector<Reward> rewards, std::string person) {
  co_await ShowReceivedItems(ReceiveQuestRewards(rewards, person));
}

// The store prepares its question while the rewards are shown.
Task<> GrantQuestRewardsAndAskForReview(std::vector<Reward> rewards, std::string person) {
  const Ref<IRateGameProvider> store = Facade::RateGameProvider;
  const Task<> asked = store ? store->RequestRateGameFlow() : Task<>();
  co_await GrantQuestRewards(std::move(rewards), std::move(person));
  if (!store) co_return;
  co_await asked;
  co_await store->StartRateGameFlowWhenReady();
}

std::vector<Ptr<IInventoryItem>> ReceiveQuestRewards(const std::vector<Reward>& rewards, std::string_view person) {
  return SourcedRewardsReceiver(*Facade::RewardsReceiver, ItemSource::Quest, person).Receive(AsGifts(rewards));
}

Task<> ShowReceivedItems(std::vector<Ptr<IInventoryItem>> received, Showing when) {
  co_await Facade::RewardsReceiver->ShowReceived(std::move(received), when);
}
