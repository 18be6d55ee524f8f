/*
 * Wraps an inventory item for a cell and fetches what the cell draws only on request: icons and
 * elements are kept after the first call. GetOrCreate decides whether callers share one adapter,
 * flags included, or get a fresh one. ShareIcon has an effect only before the first call of Icon,
 * because both fill the same field.
 */
#include "game/ui/windows/items/cell/ui_inventory_item_adapter.hpp"

#include "engine/render/sprite.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/definitions/item_elements.hpp"
#include "game/items/views/cache_utils.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"

// The guid is read from the member, since the parameter has been moved from by then. This needs
// Item to be declared before _guid.
UIInventoryItemAdapter::UIInventoryItemAdapter(Ptr<IInventoryItem> item)
    : Item(std::move(item)), _guid(Item ? Item->Guid() : std::string()) {}

Ptr<UIInventoryItemAdapter> UIInventoryItemAdapter::GetOrCreate(const Ptr<IInventoryItem>& item, Cache& cache) {
  if (!item) return nullptr;
  if (!CacheUtils::IsPersistentOrCached(item)) return Make<UIInventoryItemAdapter>(item);
  // The lookup inserts a null entry for a new item, and the reference lets the next line fill it
  // in place.
  Ptr<UIInventoryItemAdapter>& known = cache[item];
  if (!known) known = Make<UIInventoryItemAdapter>(item);
  return known;
}

const Task<Ptr<Sprite>>& UIInventoryItemAdapter::Icon() {
  if (!_icon) _icon = Item->IconProvider();
  return _icon;
}

void UIInventoryItemAdapter::ShareIcon(Icons& icons) {
  if (_icon || !As<StoreItemAsInventoryItem>(Item.Get())) return;
  // Ten stored items with the same definition lead to one IconProvider call, and each adapter then
  // holds that same task.
  Task<Ptr<Sprite>>& shared = icons[Item->Data()];
  if (!shared) shared = Item->IconProvider();
  _icon = shared;
}

const Task<Ptr<Sprite>>& UIInventoryItemAdapter::ResultIcon() {
  if (const auto recipe = Item->Data<CraftingSchemaData>(); recipe && recipe->Result() && !_resultIcon)
    _resultIcon = recipe->Result()->LoadIcon();
  return _resultIcon;
}

std::span<const DamageType> UIInventoryItemAdapter::Elements() {
  if (!_elements) CollectElements();
  return *_elements;
}

void UIInventoryItemAdapter::CollectElements() { ItemElements::CollectElements(Item, _elements.emplace()); }

Ptr<UIInventoryItemAdapter> UIInventoryItemAdapterUtils::GetCopyOrNew(Ref<UIInventoryItemAdapter> adapter) {
  return Make<UIInventoryItemAdapter>(adapter ? adapter->Item : nullptr);
}
