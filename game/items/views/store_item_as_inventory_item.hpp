// The view of an item in the save: in a hero's inventory or in the shared storage.
#pragma once
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/items/inventory.hpp"

class StoreItemAsInventoryItem : public IInventoryItem {
 public:
  // Returns the item's shared view, or with `supportsSelectCount` a new one for the caller alone. Null if `item` is.
  static Ptr<StoreItemAsInventoryItem> GetOrCreate(Ref<InventoryItem> item, bool supportsSelectCount = false);

  // Returns a new view of one item of a stack, for the caller alone. An item that doesn't stack is returned itself.
  static Ptr<IInventoryItem> OneOf(const Ptr<IInventoryItem>& item);

  // Returns a new view that shows how many of a stack were just received, and disposes of the stack's previous one.
  static Ptr<StoreItemAsInventoryItem> ReceivedCount(InventoryItem& item, int count);
  static void ClearCache();

  explicit StoreItemAsInventoryItem(Ptr<InventoryItem> item, bool supportsSelectCount = false);
  void Dispose();  // from now on it no longer follows slots, owners, locks and experience

  InventoryItem& Item() const { return *_item; }

  Subject CustomData() const override;
  Task<Ptr<Sprite>> IconProvider() const override;
  std::string Guid() const override { return std::string(_item->Key()); }
  LocString Name() const override;
  Property<bool> IsEquipped() const override { return &_isEquipped; }
  Property<bool> IsLockedInTheInventory() const override { return &_isLockedInInventory; }
  Property<float> Durability() const override;
  Property<float> Capacity() const override;
  Property<float> Corruption() const override;
  Property<bool> IsCursed() const override;
  Property<std::string> SealUndo() const override;
  Property<int> Count() const override;
  Property<int> SelectedCount() const override { return _supportsSelectCount ? &_selectedCount : nullptr; }
  Property<int> Level() const override { return _equipment ? &_level : nullptr; }
  Property<int> AscendingLevel() const override;
  Ref<::ExperienceLevel> ExperienceLevel() const override;
  Ref<::Modifiers> Modifiers() const override;
  Ref<::StringTags> StringTags() const override { return &_item->StringTags; }
  Ref<AppliedSealsList> AppliedSeals() const override;

 private:
  void RefreshEquipped();
  void RefreshLevel();
  LockedItems* OwnerLocks() const;
  void FollowOwner();
  void ShowLock();
  void WriteLock();

  const Ptr<InventoryItem> _item;
  InventoryItemEquipment* const _equipment;  // _item as equipment, or null
  const bool _supportsSelectCount;
  mutable ObservableProperty<bool> _isEquipped{this}, _isLockedInInventory{this};
  mutable ObservableProperty<int> _level{this}, _selectedCount{this};
  std::vector<Subscription> _following;
  Ref<LockedItems> _locks;
  Subscription _lockAdded, _lockRemoved;
  bool _showingLock = false, _writingLock = false;
};
