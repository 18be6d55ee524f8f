/*
 * Clones one item cell per reward and wraps the reward so that the cell can present it like an
 * inventory item.
 */
#include "game/quests/ui/ui_quest_rewards.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(UIQuestRewards);

void UIQuestRewards::Describe(Fields& f) {
  f("holder", _holder, Fill::Required);
  f("itemTemplate", _itemTemplate, Fill::Required);
}

// Adds to what the holder has. `UIQuestDetails` clones a fresh block each time, so nothing is
// listed twice.
void UIQuestRewards::Show(const std::vector<Reward>& rewards) {
  for (const Reward& reward : rewards) {
    UIInventoryItem& cell = Clone(*_itemTemplate, Place::Under(*_holder));
    cell.Object().SetActive(true);
    cell.Present(Make<UIInventoryItemAdapter>(Make<RewardAsInventoryItem>(reward)));
  }
}
