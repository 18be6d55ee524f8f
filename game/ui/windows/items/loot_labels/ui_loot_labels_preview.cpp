/*
 * Feeds sample items to the real loot labels. The preview makes itself their source when it is
 * created, and its list of revealed things stays empty until the game's data has loaded. Then each
 * dot that gets an item joins the list, and answers for that item's name, its style and the point
 * where the label is anchored.
 */
#include "game/ui/windows/items/loot_labels/ui_loot_labels_preview.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/loot_labels/loot_labels_preview_items.hpp"
#include "game/ui/windows/items/loot_labels/ui_loot_labels.hpp"

REGISTER_TYPE(UILootLabelsPreviewDot);
REGISTER_TYPE(UILootLabelsPreview);

void UILootLabelsPreviewDot::Describe(Fields& f) { f("rect", _rect, Fill::Self); }

void UILootLabelsPreviewDot::Initialize(Ptr<IInventoryItem> item) { _item = std::move(item); }
LocString UILootLabelsPreviewDot::Name() const { return _item ? _item->ModifiedName() : LocString(); }
Ref<ItemStyle> UILootLabelsPreviewDot::Style() const { return _item ? _item->ItemStyle() : nullptr; }

// The anchor is the middle of the dot's upper edge. There is none while the dot isn't running.
std::optional<Vec2> UILootLabelsPreviewDot::TryGetScreenPoint() const {
  if (!Running()) return {};
  const Rect dot = _rect->ScreenRect(UiCanvas::Of(*_rect)->Root().ViewCamera());
  return Vec2{dot.Center().X, dot.Max.Y};
}

void UILootLabelsPreview::Describe(Fields& f) {
  f("labels", _labels, Fill::Child);
  f("items", _items, Fill::Required);
  f("dots", _dots, Fill::Child);
}

void UILootLabelsPreview::OnCreated() { _labels->SetSource(this); }

Task<> UILootLabelsPreview::FillDots() {
  co_await Facade::DataLoaded;
  // The preview may have been destroyed during the wait, so no member is touched before this
  // check.
  if (!Alive()) co_return;
  for (size_t i = 0; i < _dots.size(); ++i)
    if (const auto item = _items->Create(i)) {
      // The item is set before the dot is listed, so a listed dot has a name to show.
      _dots[i]->Initialize(item);
      _revealed.push_back(_dots[i]);
    }
}
