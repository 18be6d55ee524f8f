#include "game/npcs/quest_rewards.hpp"

#include "game/app/rewards/window_received_item.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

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

std::vector<Ptr<IInventoryItem>> ReceiveQuestRewards(const std::vector<Reward>& rewards, std::string_view person) {
  return SourcedRewardsReceiver(*Facade::RewardsReceiver, ItemSource::Quest, person).Receive(rewards);
}

Task<> ShowReceivedItems(std::vector<Ptr<IInventoryItem>> received) {
  if (received.empty()) co_return;
  const auto window = co_await WindowManager::CreateWindowAsync(WindowHandlers::ReceivedItem);
  window->Initialize(received);
  window->Open();
  co_await window->WaitForClosed();
}
