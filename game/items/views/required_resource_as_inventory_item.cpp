#include "game/items/views/required_resource_as_inventory_item.hpp"

#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

RequiredResourceAsInventoryItem::RequiredResourceAsInventoryItem(const ResourceCount& resourceCount)
    : RequiredResourceAsInventoryItem(Reward(resourceCount.Resource, resourceCount.Count)) {}

RequiredResourceAsInventoryItem::RequiredResourceAsInventoryItem(const Reward& cost)
    : _shown(Make<RewardAsInventoryItem>(cost)) {
  const CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  _requiredCount = cost.ItemsCount.value_or(cost.Currency ? cost.Currency->Amount : 0);
  if (cost.Currency)
    _availableCount = ToWhole(hero.Wallet[cost.Currency->Currency].Amount.Value().ToDouble());
  else
    _availableCount = InventoryExtensions::GetItemsCount(hero.Inventory, *cost.Item);
}
