#include "game/items/views/required_resource_as_inventory_item.hpp"

#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

RequiredResourceAsInventoryItem::RequiredResourceAsInventoryItem(const ResourceCount& resourceCount)
    : RequiredResourceAsInventoryItem(Reward(resourceCount.Resource, resourceCount.Count)) {}

RequiredResourceAsInventoryItem::RequiredResourceAsInventoryItem(const Reward& cost)
    : _shown(Make<RewardAsInventoryItem>(cost)) {
  _requiredCount = cost.ItemsCount.value_or(cost.Currency ? cost.Currency->Amount : 0);
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  PropertiesContainer& holder = cost.Currency ? static_cast<PropertiesContainer&>(hero.Wallet) : hero.Inventory;
  auto count = [this, cost] { CountAvailable(cost); };
  holder.Changed.Add(this, count);
  count();
}

void RequiredResourceAsInventoryItem::CountAvailable(const Reward& cost) {
  const CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  if (cost.Currency)
    _availableCount = ToWhole(hero.Wallet[cost.Currency->Currency].Amount.Value().ToDouble());
  else
    _availableCount = InventoryExtensions::GetItemsCount(hero.Inventory, *cost.Item);
}
