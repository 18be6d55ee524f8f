// The one place where rewards become saved state, of the hero who is played.
#pragma once
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/tags.hpp"
#include "engine/core/task.hpp"
#include "game/items/reward.hpp"

class IInventoryItem;
class RandomStream;

enum class Showing {
  AtOnce,  // the player has asked for it, in a window
  AtEase,  // the world gives it: it waits for a calm moment, also over a defeat or a visit to the menu
};

class IRewardsReceiver : public Entity {
 public:
  using Items = std::vector<Ptr<IInventoryItem>>;

  // They give what was received, to be shown. Of rewards, money and stacks of one kind are summed up, and come last.
  virtual Items Receive(std::span<const Reward> rewards) = 0;
  Items Receive(const Reward& reward) { return Receive(std::span(&reward, 1)); }

  // Of equipment the hero gets a copy. `rnd` settles the durability of one that has none.
  virtual Items Receive(IInventoryItem& item, RandomStream* rnd = nullptr) = 0;
  virtual Items Receive(const Items& items, RandomStream* rnd = nullptr) = 0;  // logs an item that fails, and goes on

  // `count` of what stacks; of equipment one piece, with modifiers by chance.
  virtual Ptr<IInventoryItem> ReceiveItemRandomized(ItemData& item, int count = 1, std::optional<float> durability = {},
                                                    decltype(Reward::ForceModifiersRating) rating = {}) = 0;
  virtual float RandomizeDurability(RandomStream* rnd = nullptr) = 0;

  // The same, and at once the window of received items until the player closes it.
  virtual Task<Items> ReceiveWithConfirmationWindow(std::vector<Reward> rewards) = 0;
  virtual Task<Items> ReceiveWithConfirmationWindow(Items items) = 0;
  // Only the window, for what he already has. `delay` is for those who wait for a calm moment.
  virtual Task<Items> ShowReceived(Items received, Showing when, double delay = 0) = 0;

  // For the next such window: an OverrideWindowOpenSfx, or PreRegisterReward.
  virtual IRewardsReceiver& WithConfig(Any config) = 0;
  static constexpr std::string_view PreRegisterReward = "pre-register-reward";
};
