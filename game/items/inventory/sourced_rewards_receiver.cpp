#include "game/items/inventory/sourced_rewards_receiver.hpp"

using Items = IRewardsReceiver::Items;

Items SourcedRewardsReceiver::Receive(std::span<const Reward> rewards) {
  const auto scope = Scope();
  return _inner->Receive(rewards);
}

Items SourcedRewardsReceiver::Receive(IInventoryItem& item, RandomStream* rnd) {
  const auto scope = Scope();
  return _inner->Receive(item, rnd);
}

Items SourcedRewardsReceiver::Receive(const Items& items, RandomStream* rnd) {
  const auto scope = Scope();
  return _inner->Receive(items, rnd);
}

Ptr<IInventoryItem> SourcedRewardsReceiver::ReceiveItemRandomized(ItemData& item, int count,
                                                                  std::optional<float> durability,
                                                                  std::optional<ModifierRating> rating) {
  const auto scope = Scope();
  return _inner->ReceiveItemRandomized(item, count, durability, rating);
}

Task<Items> SourcedRewardsReceiver::ReceiveWithConfirmationWindow(std::vector<Reward> rewards) {
  const auto scope = Scope();
  return _inner->ReceiveWithConfirmationWindow(std::move(rewards));
}

Task<Items> SourcedRewardsReceiver::ReceiveWithConfirmationWindow(Items items) {
  const auto scope = Scope();
  return _inner->ReceiveWithConfirmationWindow(std::move(items));
}

IRewardsReceiver& SourcedRewardsReceiver::WithConfig(Any config) {
  _inner->WithConfig(std::move(config));
  return *this;
}
