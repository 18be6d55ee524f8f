// Items that are used up: the player chooses how many, they are removed from the stack, and then they take effect.
#pragma once
#include <optional>

#include "game/items/definitions/stackable_item.hpp"
#include "game/items/reward.hpp"
#include "game/items/usable/context_button.hpp"

class ConsumableItem : public StackableItem, public IContextButtonProvider {
 public:
  // Asks the player how many of the item to use, or with `false` only whether to use one; nullopt if he declines. If
  // there is no callback, one item is used.
  static inline Callback<Task<std::optional<int>>(Ptr<IInventoryItem>, bool)> PickAmount;

  std::vector<ContextButton> ContextItems() override;
  Task<> Consume(Ptr<IInventoryItem> item);
  virtual bool AllowMultiUse() const = 0;

 protected:
  virtual void ConsumeInternal(int countToUse) = 0;  // if it throws, the items are used up all the same
  static void Unpack(std::vector<Reward> contents);  // grants what a bag or chest held, and shows it
};
