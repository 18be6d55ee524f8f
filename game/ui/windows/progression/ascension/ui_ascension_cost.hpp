// Shows what an ascension costs, as cells and a price, and pays it. Used for the hero, his bag and the storage.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/items/reward.hpp"

class PricePresenter;
class UIInventoryItem;

class UIAscensionCost : public Component {
 public:
  void Present(CurrencyAmount price, std::vector<Reward> resources);

  // Takes all of it from the current hero, or nothing. The cell of each resource that he lacks shakes; if he lacks only
  // the price, WalletExtensions::NoMoney is raised.
  bool TryPay();

  void Describe(Fields& f) override;

 private:
  bool ShakeWhatIsMissing() const;

  Ref<Transform> _requiredResourcesContent;
  Ref<UIInventoryItem> _requiredResourcePresenter;
  Ref<PricePresenter> _pricePresenter;

  CurrencyAmount _price;
  std::vector<Reward> _resources;
  std::vector<Ref<UIInventoryItem>> _cells;  // one for each resource
};
