/*
 * Shows what was received, either as one large item with its name and count or as a list of cells.
 * Both Initialize overloads end in the one for views, which chooses the layout by the number of
 * items. The icon of a single item comes later through a coroutine, and a click on that item opens
 * its details.
 */
#include "game/app/rewards/window_received_item.hpp"

#include <fmt/format.h>

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/details/window_item_details.hpp"

REGISTER_TYPE(Window_ReceivedItem);

// The fields named here are all required, so the other methods use them without testing for null.
void Window_ReceivedItem::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("singleItem", _singleItem, Fill::Required);
  f("multipleItems", _multipleItems, Fill::Required);
  f("icon", _icon, Fill::Required);
  f("itemName", _itemName, Fill::Required);
  f("singleItemClick", _singleItemClick, Fill::Required);
  f("singleItemCountHolder", _singleItemCountHolder, Fill::Required);
  f("singleItemCount", _singleItemCount, Fill::Required);
  f("holder", _holder, Fill::Required);
  f("presenter", _presenter, Fill::Required);
  f("preRegisterThanks", _preRegisterThanks, Fill::Required);
}

void Window_ReceivedItem::OnCreated() {
  KorvaneWindow::OnCreated();
  _singleItemClick->Clicked.Add(this, [this] {
    // The item is read at the click, so this handler also serves items set later. Before the first
    // one there is nothing to open.
    if (_singleReward) Window_ItemDetails::Show(_singleReward).Detach();
  });
}

void Window_ReceivedItem::Initialize(const std::vector<Reward>& rewards) {
  std::vector<Ptr<IInventoryItem>> items;
  for (auto& reward : rewards) items.push_back(Make<RewardAsInventoryItem>(reward));
  Initialize(items);
}

void Window_ReceivedItem::Initialize(const std::vector<Ptr<IInventoryItem>>& items) {
  // Cells of an earlier call would otherwise stay beside the new ones.
  TransformExtensions::DestroyAllChild(*_holder);
  // An empty list gets the layout for several items, with no cells.
  ShowLayout(items.size() == 1);
  if (items.size() == 1) {
    InitializeSingleItem(items.front()).Detach();
    return;
  }
  for (auto& item : items) {
    const auto adapter = Make<UIInventoryItemAdapter>(item);
    adapter->ShowSelectedCountOnly = true;
    Clone(*_presenter, Place::Under(*_holder)).Present(adapter);
  }
}

void Window_ReceivedItem::ShowLayout(bool single) {
  _singleItem->SetActive(single);
  _multipleItems->SetActive(!single);
  if (!single) return;
  // Each direction leads from the item to the close button, and from there back to the item.
  const Ref<UiSelectable> item = _singleItemClick, close = CloseButton();
  close->Navigate(UiSelectable::Links{item, item, item, item});
  item->Navigate(UiSelectable::Links{close, close, close, close});
}

Task<> Window_ReceivedItem::InitializeSingleItem(Ptr<IInventoryItem> item) {
  // Set before the wait below, because it also tells whether the loaded icon is still wanted.
  _singleReward = item;
  _itemName->Subscribe(item->ModifiedName());
  const auto counted = item->SelectedCount() ? item->SelectedCount() : item->Count();
  // An item without a count gives 0, and the holder is hidden for 0 as for 1; from 2 on the text
  // appears, such as "x2".
  const int count = counted ? counted->Value() : 0;
  _singleItemCountHolder->SetActive(count > 1);
  _singleItemCount->SetText(fmt::format("x{}", count));

  const Ptr<Sprite> icon = co_await item->IconProvider();
  // While the icon was loading, the window may have been destroyed or given another single item,
  // which must not get this icon.
  if (Alive() && _singleReward == item) _icon->Show(icon);
}
