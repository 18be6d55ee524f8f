// A rewards receiver that stamps the equipment among its items with where it comes from:
//
//   SourcedRewardsReceiver(*Facade::RewardsReceiver, ItemSource::Quest, "Kostas").Receive(reward);
#pragma once
#include <string>

#include "game/items/inventory/item_source.hpp"
#include "game/items/rewards_receiver_interface.hpp"

// In calls that show a window, the scope covers only the start, in which the hero gets the items.
class SourcedRewardsReceiver : public IRewardsReceiver {
 public:
  SourcedRewardsReceiver(IRewardsReceiver& inner, std::string_view kind, std::string_view detail = {})
      : _inner(&inner), _kind(kind), _detail(detail) {}

  ItemSource::Scope Scope() const { return ItemSource::Push(_kind, _detail); }

  using IRewardsReceiver::Receive;
  Items Receive(std::span<const Reward> rewards) override;
  Items Receive(IInventoryItem& item, RandomStream* rnd = nullptr) override;
  Items Receive(const Items& items, RandomStream* rnd = nullptr) override;
  Ptr<IInventoryItem> ReceiveItemRandomized(ItemData& item, int count = 1, std::optional<float> durability = {},
                                            std::optional<ModifierRating> rating = {}) override;
  Task<Items> ReceiveWithConfirmationWindow(std::vector<Reward> rewards) override;
  Task<Items> ReceiveWithConfirmationWindow(Items items) override;
  Task<Items> ShowReceived(Items received, Showing when, double delay = 0) override {
    return _inner->ShowReceived(std::move(received), when, delay);
  }
  float RandomizeDurability(RandomStream* rnd = nullptr) override { return _inner->RandomizeDurability(rnd); }
  IRewardsReceiver& WithConfig(Any config) override;

 private:
  Ref<IRewardsReceiver> _inner;
  std::string _kind, _detail;
};
