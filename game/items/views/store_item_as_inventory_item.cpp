#include "game/items/views/store_item_as_inventory_item.hpp"

#include "engine/core/table.hpp"
#include "engine/render/sprite.hpp"
#include "game/items/inventory/storage_master_transfer.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"
#include "game/items/views/cache_utils.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

using View = StoreItemAsInventoryItem;

namespace {
Table<Ref<InventoryItem>, Ptr<View>> sharedViews, receivedCounts;

Inventory& HeroInventory() { return Facade::Storage->CurrentCharacterStorage().Inventory; }
}  // namespace

Ptr<View> View::GetOrCreate(Ref<InventoryItem> item, bool supportsSelectCount) {
  if (!item) return nullptr;
  if (supportsSelectCount) return Make<View>(item.Get(), true);
  if (auto* known = sharedViews.Find(item)) return *known;
  auto view = Make<View>(item.Get());
  sharedViews.Add(item, view);
  CacheUtils::RegisterAsCached(*view);
  return view;
}

Ptr<IInventoryItem> View::OneOf(const Ptr<IInventoryItem>& item) {
  const auto stored = item.As<View>();
  if (!stored || !stored->Count()) return item;
  const auto one = GetOrCreate(&stored->Item(), true);
  *one->SelectedCount() = 1;
  return one;
}

Ptr<View> View::ReceivedCount(InventoryItem& item, int count) {
  Ptr<View>& view = receivedCounts[&item];
  if (view) view->Dispose();
  view = Make<View>(&item, true);
  view->_selectedCount = count;
  return view;
}

void View::ClearCache() {
  for (auto* cache : {&sharedViews, &receivedCounts}) {
    for (auto& [record, view] : *cache) view->Dispose();
    cache->Clear();
  }
}

View::StoreItemAsInventoryItem(Ptr<InventoryItem> item, bool supportsSelectCount)
    : _item(std::move(item)),
      _equipment(As<InventoryItemEquipment>(_item.Get())),
      _supportsSelectCount(supportsSelectCount) {
  // The slots' section is watched, not each slot: a new hero's slots are only made when somebody asks for them.
  _following.push_back(HeroInventory().Slots.Changed.Subscribe(this, &View::RefreshEquipped));
  RefreshEquipped();

  _isLockedInInventory.ValueChanged.Add(this, [this](auto&) { WriteLock(); });
  _following.push_back(_item->ParentChanged.Subscribe(this, [this](InventoryItem&) { FollowOwner(); }));
  FollowOwner();

  if (!_equipment) return;
  _following.push_back(ExperienceLevel()->Experience.ValueChanged.Subscribe(this, [this](auto&) { RefreshLevel(); }));
  RefreshLevel();
}

void View::Dispose() {
  _following.clear();
  _locks = nullptr;
  _lockAdded.reset();
  _lockRemoved.reset();
}

void View::RefreshEquipped() {
  bool isEquipped = false;
  for (auto& slot : HeroInventory().Slots.Items()) isEquipped = isEquipped || slot.IsEquipped(_item->Key());
  _isEquipped = isEquipped;
}

void View::RefreshLevel() { _level = _equipment->ExperienceLevel.Level(); }

LockedItems* View::OwnerLocks() const {
  LockedItems* locks = StorageMasterTransfer::LocksOf(_item->Parent());
  return locks ? locks : &HeroInventory().LockedItems;
}

void View::FollowOwner() {
  if (LockedItems* locks = OwnerLocks(); locks != _locks.Get()) {
    auto changed = [this](PropertiesContainer&, TreeElement&) {
      if (!_writingLock) ShowLock();
    };
    _locks = locks;
    _lockAdded = locks->PropertyAdded.Subscribe(this, changed);
    _lockRemoved = locks->PropertyRemoved.Subscribe(this, changed);
  }
  ShowLock();
}

void View::ShowLock() {
  _showingLock = true;
  Finally shown{[&] { _showingLock = false; }};
  _isLockedInInventory = StorageMasterTransfer::IsLocked(_locks.Get(), _item->Key());
}

void View::WriteLock() {
  if (_showingLock) return;
  _writingLock = true;
  Finally written{[&] { _writingLock = false; }};
  StorageMasterTransfer::SetLocked(*OwnerLocks(), _item->Key(), _isLockedInInventory);
}

View::Subject View::CustomData() const {
  if (Ref<ItemData> definition = Facade::Items.Find(_item->DataGuid)) return definition;
  return {};
}

Task<Ptr<Sprite>> View::IconProvider() const {
  const auto definition = Data();
  return definition ? definition->LoadIcon() : NoIcon();
}

LocString View::Name() const {
  const auto definition = Data();
  return definition ? definition->Name() : LocString();
}

View::Property<float> View::Durability() const {
  if (_equipment) return &_equipment->Durability;
  const auto own = Data<ICustomDurability>();
  return own ? &own->CustomDurability() : nullptr;
}

View::Property<int> View::Count() const {
  if (auto* stack = As<InventoryItemStackable>(_item.Get())) return &stack->Count;
  const auto tool = Data<IChargeableToolData>();
  return tool ? &tool->ChargeableTool().Charges : nullptr;
}

Ref<ExperienceLevel> View::ExperienceLevel() const {
  if (!_equipment) return nullptr;
  if (const auto definition = Data(); definition && definition->Rarity())
    _equipment->ExperienceLevel.SetupScalersBasedOnItemRarityStars(definition->Stars());
  return &_equipment->ExperienceLevel;
}

View::Property<float> View::Capacity() const { return _equipment ? &_equipment->Capacity : nullptr; }
View::Property<float> View::Corruption() const { return _equipment ? &_equipment->Corruption : nullptr; }
View::Property<bool> View::IsCursed() const { return _equipment ? &_equipment->IsCursed : nullptr; }
View::Property<std::string> View::SealUndo() const { return _equipment ? &_equipment->SealUndo : nullptr; }
View::Property<int> View::AscendingLevel() const {
  return _equipment ? &_equipment->ExperienceLevel.AscendingLevel : nullptr;
}
Ref<Modifiers> View::Modifiers() const { return _equipment ? &_equipment->Modifiers : nullptr; }
Ref<AppliedSealsList> View::AppliedSeals() const { return _equipment ? &_equipment->AppliedSealsCollection : nullptr; }
