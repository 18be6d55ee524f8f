/*
 * Draws one row of the bounty window and reports clicks on its button through ClaimClicked; the
 * claim itself is left to the listener. Show and ShowRewards can be called again on the same row,
 * since they overwrite what an earlier call left.
 */
#include "game/ui/windows/dungeons/bounty/ui_dungeon_bounty_tier.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/logic/week/dungeon_progress.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(UIDungeonBountyTier);

void UIDungeonBountyTier::Describe(Fields& f) {
  f("threshold", _threshold, Fill::Required);
  f("progress", _progress, Fill::Required);
  f("rewardsHolder", _rewardsHolder, Fill::Required);
  f("claim", _claim, Fill::Required);
  f("claimed", _claimed, Fill::Required);
}

void UIDungeonBountyTier::OnCreated() {
  _claim->Clicked.Add(this, [this] { ClaimClicked.RaiseGuarded(*this); });
}

void UIDungeonBountyTier::Show(int tierIndex, int threshold, int stars, TierState state, bool canClaim) {
  _tierIndex = tierIndex;
  _threshold->SetText(std::to_string(threshold));
  _claimed->SetActive(state == TierState::Collected);
  _claim->Object().SetActive(state == TierState::ToCollect);
  _claim->SetInteractable(state == TierState::ToCollect && canClaim);
  _progress->Object().SetActive(state == TierState::Locked);
  if (state == TierState::Locked) _progress->SetText(fmt::format("{}/{}", std::min(stars, threshold), threshold));
}

void UIDungeonBountyTier::ShowRewards(const UIInventoryItem& cellTemplate, std::span<const Reward> rewards) {
  while (_items.size() < rewards.size()) _items.push_back(&Clone(cellTemplate, Place::Under(*_rewardsHolder)));
  // Runs over the cells, not the rewards, so that cells from an earlier, longer list get hidden:
  // with 5 cells and 3 rewards, the last two disappear. An empty span hides them all.
  for (size_t i = 0; i < _items.size(); ++i) {
    _items[i]->Object().SetActive(i < rewards.size());
    if (i < rewards.size()) _items[i]->Present(Make<UIInventoryItemAdapter>(Make<RewardAsInventoryItem>(rewards[i])));
  }
}

void UIDungeonBountyTier::SetClaimInteractable(bool interactable) {
  // Show hides the button unless the tier is ToCollect, so rows without a claim on offer are left
  // as they are.
  if (_claim->Object().ActiveSelf()) _claim->SetInteractable(interactable);
}
