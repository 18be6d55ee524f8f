// Gives the current hero rewards and items, and shows them to the player.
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
  AtEase,  // it was given in the world: shown at the next calm moment, even if the hero dies or the menu opens first
};

class IRewardsReceiver : public Entity {
 public:
  using Items = std::vector<Ptr<IInventoryItem>>;

  // These return the received items, to be shown. For rewards, money and stacks of the same kind are added up, and come
  // last.
  virtual Items Receive(std::span<const Reward> rewards) = 0;
  Items Receive(const Reward& reward) { return Receive(std::span(&reward, 1)); }

  // The hero gets a copy of equipment. `rnd` gives the durability of a piece that has none.
  virtual Items Receive(IInventoryItem& item, RandomStream* rnd = nullptr) = 0;
  virtual Items Receive(const Items& items, RandomStream* rnd = nullptr) = 0;  // skips and logs items that fail

  // Gives `count` of a stackable item, but only one piece of equipment, with random modifiers.
  virtual Ptr<IInventoryItem> ReceiveItemRandomized(ItemData& item, int count = 1, std::optional<float> durability = {},
                                                    decltype(Reward::ForceModifiersRating) rating = {}) = 0;
  virtual float RandomizeDurability(RandomStream* rnd = nullptr) = 0;

  // Like Receive, but also shows the window of received items at once. Completes when the player has closed it.
  virtual Task<Items> ReceiveWithConfirmationWindow(std::vector<Reward> rewards) = 0;
  virtual Task<Items> ReceiveWithConfirmationWindow(Items items) = 0;
  // Only shows the window, for items that the hero already has. AtEase waits for `delay` seconds, and then for a calm
  // moment.
  virtual Task<Items> ShowReceived(Items received, Showing when, double delay = 0) = 0;

  // Sets an option of the next such window: an OverrideWindowOpenSfx, or PreRegisterReward.
  virtual IRewardsReceiver& WithConfig(Any config) = 0;
  static constexpr std::string_view PreRegisterReward = "pre-register-reward";
};
