/*
 * Fills a yes/no dialogue with one item cell for each reward it is given.
 */
#include "game/ui/windows/items/enhance/window_enhance_item_lose_experience_confirmation.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(Window_EnhanceItemLoseExperienceConfirmation);

void Window_EnhanceItemLoseExperienceConfirmation::Describe(Fields& f) {
  Window_YesNoDialogue::Describe(f);
  f("itemPresenter", _itemPresenter, Fill::Required);
  f("content", _content, Fill::Required);
}

void Window_EnhanceItemLoseExperienceConfirmation::Initialize(std::span<const Reward> returned) {
  // Without this, cells from an earlier call or from the layout would stand beside the new ones.
  // An empty span therefore leaves the content empty.
  TransformExtensions::DestroyAllChild(*_content);
  for (const Reward& ore : returned)
    Clone(*_itemPresenter, Place::Under(*_content))
        .Present(Make<UIInventoryItemAdapter>(Make<RewardAsInventoryItem>(ore)));
}
