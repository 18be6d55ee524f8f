#include "game/items/views/reward_as_inventory_item.hpp"

#include "game/items/definitions/stackable_item.hpp"
#include "game/items/views/currency_as_inventory_item.hpp"
#include "game/items/views/free_points_as_inventory_item.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"

namespace {
Ptr<IInventoryItem> ViewOf(const Reward& reward) {
  if (reward.Exp) return Make<FreeExperienceAsInventoryItem>(reward.Exp);
  if (reward.StatsPoints) return Make<FreeStatPointsAsInventoryItem>(reward.StatsPoints);
  if (reward.MasteryPoints) return Make<FreeMasteryPointsAsInventoryItem>(reward.MasteryPoints);
  if (reward.Currency) return Make<CurrencyAsInventoryItem>(*reward.Currency);
  if (reward.Item) return Make<ItemDataAsInventoryItem>(reward.Item);
  return nullptr;
}
}  // namespace

RewardAsInventoryItem::RewardAsInventoryItem(::Reward reward) : _reward(std::move(reward)), _routeTo(ViewOf(_reward)) {}

IInventoryItem::Subject RewardAsInventoryItem::CustomData() const {
  if (_reward.Item) return Ref<ItemData>(_reward.Item);
  return _routeTo ? _routeTo->CustomData() : Subject();
}

Task<Ptr<Sprite>> RewardAsInventoryItem::IconProvider() const {
  if (_reward.Item) return _reward.Item->LoadIcon();
  return _routeTo ? _routeTo->IconProvider() : NoIcon();
}

std::string RewardAsInventoryItem::Guid() const {
  if (_reward.Item) return _reward.Item->Guid().ToString();
  return _routeTo ? _routeTo->Guid() : std::string();
}

LocString RewardAsInventoryItem::Name() const {
  if (_reward.Item) return _reward.Item->Name();
  return _routeTo ? _routeTo->Name() : LocString();
}

IInventoryItem::Property<int> RewardAsInventoryItem::Count() const {
  if (_reward.ItemsCount) return &_itemsCount;
  return _routeTo ? _routeTo->Count() : nullptr;
}

PackRewardAsInventoryItem::PackRewardAsInventoryItem(::Reward reward, int amount, bool countSingle)
    : _reward(Make<RewardAsInventoryItem>(reward)),
      _hasCount(amount > 1 || reward.ItemsCount || (countSingle && reward.Item.As<StackableItem>())),
      _count(this, amount) {}
