// The view of an item that isn't in an inventory, such as a drop. What is rolled onto it lives as long as the view.
#pragma once
#include "game/items/views/i_inventory_item.hpp"

class ItemDataAsInventoryItem : public IInventoryItem {
 public:
  explicit ItemDataAsInventoryItem(Ref<ItemData> item, bool supportLevel = false)
      : _item(item.Get()), _supportsLevel(supportLevel) {}

  Ptr<ItemData> Item() const { return _item; }
  void EnableLevelSupport() { _supportsLevel = true; }
  void SetItemStyleOverride(Ref<::ItemStyle> style) { _styleOverride = style; }

  Subject CustomData() const override { return Ref<ItemData>(_item); }
  Task<Ptr<Sprite>> IconProvider() const override { return _item->LoadIcon(); }
  std::string Guid() const override { return _item->Guid().ToString(); }
  LocString Name() const override { return _item->Name(); }
  Ref<::ItemStyle> ItemStyleOverride() const override { return _styleOverride; }
  Property<float> Durability() const override { return &_durability; }
  Property<int> Level() const override { return _supportsLevel ? &_level : nullptr; }
  Ref<::Modifiers> Modifiers() const override { return &_modifiers; }
  Ref<::StringTags> StringTags() const override { return &_stringTags; }

 private:
  const Ptr<ItemData> _item;
  bool _supportsLevel;
  Ref<::ItemStyle> _styleOverride;
  mutable ::Modifiers _modifiers{this};
  mutable ::StringTags _stringTags{this};
  mutable ObservableProperty<float> _durability{this, 1};
  mutable ObservableProperty<int> _level{this};
};
