// Grants rewards to the hero who is played at that moment.
#pragma once
#include "game/items/rewards_receiver_interface.hpp"

class Window_ReceivedItem;

// Keeps no hero of its own, but does keep state between calls: settings passed to WithConfig wait
// here until Configure hands them to a window.
class RewardsReceiver : public IRewardsReceiver {
 public:
  using IRewardsReceiver::Receive;
  Items Receive(std::span<const Reward> rewards) override;
  Items Receive(IInventoryItem& item, RandomStream* rnd = nullptr) override;
  Items Receive(const Items& items, RandomStream* rnd = nullptr) override;
  // For equipment `count` is ignored, and one piece is made per call.
  Ptr<IInventoryItem> ReceiveItemRandomized(ItemData& item, int count = 1, std::optional<float> durability = {},
                                            std::optional<ModifierRating> rating = {}) override;
  float RandomizeDurability(RandomStream* rnd = nullptr) override;  // 70 % half or better, 21 % worse, 9 % broken

  Task<Items> ReceiveWithConfirmationWindow(std::vector<Reward> rewards) override;
  Task<Items> ReceiveWithConfirmationWindow(Items items) override;
  Task<Items> ShowReceived(Items received, Showing when, double delay) override;
  IRewardsReceiver& WithConfig(Any config) override;

 private:
  // Appends entries without merging them; Receive merges once all rewards are granted.
  void Grant(const Reward& reward, Items& received);
  void GrantItem(const Reward& reward, Items& received);
  void Configure(Window_ReceivedItem& window);

  // Shared by all callers of this object, so settings belong right before the call that opens
  // their window.
  std::vector<Any> _configs;
};
