#include "game/ui/windows/progression/ascension/ui_ascension_cost.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/views/required_resource_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item_adapter.hpp"
#include "game/ui/windows/progression/ascension/player_ascension_settings.hpp"

REGISTER_TYPE(UIAscensionCost);

void UIAscensionCost::Describe(Fields& f) {
  f("requiredResourcesContent", _requiredResourcesContent, Fill::Required);
  f("requiredResourcePresenter", _requiredResourcePresenter, Fill::Required);
  f("pricePresenter", _pricePresenter, Fill::Required);
}

void UIAscensionCost::Present(CurrencyAmount price, std::vector<Reward> resources) {
  _price = price;
  _resources = std::move(resources);
  std::erase_if(_resources, [](const Reward& resource) { return !resource.Item && !resource.Currency; });
  _pricePresenter->Present(price, true);
  TransformExtensions::DestroyAllChild(*_requiredResourcesContent);
  _cells.clear();
  for (const Reward& resource : _resources) {
    UIInventoryItem& cell = Clone(*_requiredResourcePresenter, Place::Under(*_requiredResourcesContent));
    cell.Present(Make<UIInventoryItemAdapter>(Make<RequiredResourceAsInventoryItem>(resource)));
    _cells.push_back(&cell);
  }
}

bool UIAscensionCost::ShakeWhatIsMissing() const {
  const CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  bool anyMissing = false;
  for (size_t i = 0; i < _resources.size(); ++i) {
    const Reward& resource = _resources[i];
    const bool hasIt = resource.Item ? InventoryExtensions::HasItem(hero.Inventory, *resource.Item,
                                                                    PlayerAscensionSettings::RequiredCount(resource))
                                     : hero.Wallet.IsEnoughCurrency(*resource.Currency);
    if (hasIt) continue;
    _cells[i]->Shake();
    anyMissing = true;
  }
  return anyMissing;
}

bool UIAscensionCost::TryPay() {
  if (ShakeWhatIsMissing()) return false;
  // In one payment, since gold may be both the price and a resource.
  std::vector<CurrencyAmount> money{_price};
  for (const Reward& resource : _resources)
    if (!resource.Item) money.push_back(*resource.Currency);
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  if (!hero.Wallet.TrySpendCurrencyWithSignal(money)) return false;
  for (const Reward& resource : _resources)
    if (resource.Item)
      InventoryExtensions::RemoveItems(hero.Inventory, *resource.Item,
                                       PlayerAscensionSettings::RequiredCount(resource));
  return true;
}
