// A cost as an item: how many are asked for, and how many the hero has.
#pragma once
#include "game/items/views/reward_as_inventory_item.hpp"

class RequiredResourceAsInventoryItem : public IInventoryItem {
 public:
  explicit RequiredResourceAsInventoryItem(const ResourceCount& resourceCount);
  explicit RequiredResourceAsInventoryItem(const Reward& rewardAsResource);  // of money or of an item

  Subject CustomData() const override { return _shown->CustomData(); }
  Task<Ptr<Sprite>> IconProvider() const override { return _shown->IconProvider(); }
  std::string Guid() const override { return _shown->Guid(); }
  LocString Name() const override { return _shown->Name(); }
  Property<int> Count() const override { return &_availableCount; }
  Property<int> RequiredCount() const override { return &_requiredCount; }

 private:
  void CountAvailable(const Reward& cost);

  const Ptr<RewardAsInventoryItem> _shown;
  mutable ObservableProperty<int> _requiredCount{this}, _availableCount{this};
};
