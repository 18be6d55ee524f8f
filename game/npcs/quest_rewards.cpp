#include "game/npcs/quest_rewards.hpp"

#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"

Task<> GrantQuestRewards(std::vector<Reward> rewards, std::string person) {
  SourcedRewardsReceiver receiver(*Facade::RewardsReceiver, ItemSource::Quest, person);
  co_await receiver.ReceiveWithConfirmationWindow(std::move(rewards));
}

// The store has until the window is closed to get its question ready.
Task<> GrantQuestRewardsAndAskForReview(std::vector<Reward> rewards, std::string person) {
  const Ref<IRateGameProvider> store = Facade::RateGameProvider;
  const Task<> asked = store ? store->RequestRateGameFlow() : Task<>();
  co_await GrantQuestRewards(std::move(rewards), std::move(person));
  if (!store) co_return;
  co_await asked;
  co_await store->StartRateGameFlowWhenReady();
}
