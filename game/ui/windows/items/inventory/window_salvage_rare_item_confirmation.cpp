/*
 * Fills the yes-or-no dialogue with one cell for each item given; the answer comes from the base
 * class.
 */
#include "game/ui/windows/items/inventory/window_salvage_rare_item_confirmation.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(Window_SalvageRareItemConfirmation);

void Window_SalvageRareItemConfirmation::Describe(Fields& f) {
  Window_YesNoDialogue::Describe(f);
  f("content", _content, Fill::Required);
  f("itemPresenter", _itemPresenter, Fill::Required);
}

void Window_SalvageRareItemConfirmation::Initialize(std::span<const Ptr<IInventoryItem>> rareItems) {
  // Drops the cells of an earlier call. _itemPresenter must lie outside _content, or it would go
  // with them before it is cloned.
  TransformExtensions::DestroyAllChild(*_content);
  for (auto& item : rareItems)
    Clone(*_itemPresenter, Place::Under(*_content)).Present(Make<UIInventoryItemAdapter>(item));
}
