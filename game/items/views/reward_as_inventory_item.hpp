// Rewards as items: by themselves, and as the lines of a pack in the shop.
#pragma once
#include "game/items/reward.hpp"
#include "game/items/views/i_inventory_item.hpp"

// For a reward of a single kind: experience, stat points, mastery points, money or an item.
class RewardAsInventoryItem : public IInventoryItem {
 public:
  explicit RewardAsInventoryItem(::Reward reward);

  const ::Reward& Reward() const { return _reward; }
  Any RewardSource;  // free for callers; the game doesn't use it

  Subject CustomData() const override;
  Task<Ptr<Sprite>> IconProvider() const override;
  std::string Guid() const override;
  LocString Name() const override;
  Property<int> Count() const override;
  Property<float> Durability() const override { return _routeTo ? _routeTo->Durability() : nullptr; }
  StatLines Source() const override { return _routeTo ? _routeTo->Source() : StatLines(); }
  StatLines LocalizedStats() const override { return _routeTo ? _routeTo->LocalizedStats() : StatLines(); }

 private:
  const ::Reward _reward;
  const Ptr<IInventoryItem> _routeTo;
  mutable ObservableProperty<int> _itemsCount{this, _reward.ItemsCount.value_or(0)};
};

class PackRewardAsInventoryItem : public IInventoryItem {
 public:
  // `countSingle`: a stackable shows its count even if that is 1.
  PackRewardAsInventoryItem(::Reward reward, int amount, bool countSingle = false);

  const ::Reward& Reward() const { return _reward->Reward(); }
  int Amount() const { return _count.DefaultValue(); }
  Ptr<PackRewardAsInventoryItem> ForDetails() const {
    return Make<PackRewardAsInventoryItem>(Reward(), Amount(), true);
  }

  Subject CustomData() const override { return _reward->CustomData(); }
  Task<Ptr<Sprite>> IconProvider() const override { return _reward->IconProvider(); }
  std::string Guid() const override { return _reward->Guid(); }
  LocString Name() const override { return _reward->Name(); }
  Property<int> Count() const override { return _hasCount ? Property<int>(&_count) : _reward->Count(); }
  Property<float> Durability() const override { return _reward->Durability(); }
  Property<float> Capacity() const override { return &_capacity; }
  StatLines Source() const override { return _reward->Source(); }

 private:
  const Ptr<RewardAsInventoryItem> _reward;
  const bool _hasCount;
  mutable ObservableProperty<int> _count;
  mutable ObservableProperty<float> _capacity{this, 1};
};
