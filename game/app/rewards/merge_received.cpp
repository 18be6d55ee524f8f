/*
 * Sorts the received entries into money, stackable rewards and stacks of the inventory, sums each
 * kind in a table of its own, and passes everything else through.
 */
#include "game/app/rewards/merge_received.hpp"

#include "engine/core/table.hpp"
#include "game/items/definitions/stackable_item.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"

namespace {
struct Stack {
  Ptr<IInventoryItem> First;
  int Count = 0;
};

// The selected count goes first, because Count may be that of the whole stack. An item with
// neither counts as 1.
int ReceivedCountOf(const IInventoryItem& item) {
  const auto count = item.SelectedCount() ? item.SelectedCount() : item.Count();
  return count ? count->Value() : 1;
}
}  // namespace

IRewardsReceiver::Items MergeReceived(const IRewardsReceiver::Items& received) {
  IRewardsReceiver::Items merged;
  Table<CurrencyType, int> money;
  Table<Ptr<ItemData>, int> stackableRewards;
  Table<Ref<StackableItem>, Stack> stacks;

  for (auto& item : received) {
    const auto reward = item.As<RewardAsInventoryItem>();
    const auto stackable = item.As<StoreItemAsInventoryItem>() ? item->Data<StackableItem>() : nullptr;
    // Only the currency of such an entry is kept, so it must not carry other parts.
    if (reward && reward->Reward().Currency) {
      money[reward->Reward().Currency->Currency] += reward->Reward().Currency->Amount;
    } else if (reward && reward->Reward().Item.As<StackableItem>()) {
      // A reward without a count adds 1: entries with 5 and with none give 6.
      stackableRewards[reward->Reward().Item] += reward->Reward().ItemsCount.value_or(1);
    } else if (stackable) {
      stacks.Add(stackable, {item});
      stacks[stackable].Count += ReceivedCountOf(*item);
    } else {
      merged.push_back(item);
    }
  }

  for (auto& [currency, sum] : money)
    merged.push_back(Make<RewardAsInventoryItem>(Reward(CurrencyAmount{currency, sum})));
  for (auto& [item, sum] : stackableRewards) merged.push_back(Make<RewardAsInventoryItem>(Reward(item, sum)));
  for (auto& [item, stack] : stacks) {
    // The sum is written into the first view itself, so the caller's entry in `received` shows it
    // too.
    if (auto selected = stack.First->SelectedCount()) *selected = stack.Count;
    merged.push_back(stack.First);
  }
  return merged;
}
