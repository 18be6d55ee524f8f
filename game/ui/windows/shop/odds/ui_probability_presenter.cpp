/*
 * Shows an item with its share of a list's total weight, which the caller gets by adding up
 * WeightOf over that list.
 */
#include "game/ui/windows/shop/odds/ui_probability_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(UIProbabilityPresenter);

void UIProbabilityPresenter::Describe(Fields& f) {
  f("itemPresenter", _itemPresenter, Fill::Child);
  f("probabilityLabel", _probabilityLabel, Fill::Required);
}

float UIProbabilityPresenter::WeightOf(const IInventoryItem& item) {
  const auto definition = item.Data();
  return definition ? definition->DropProbability() : 0;
}

void UIProbabilityPresenter::Initialize(Ptr<IInventoryItem> item, float totalWeight) {
  // A weight of 2 in a total of 8 gives 0.25, or 25 %. A total of 0 gives 0 instead of a division
  // by zero. This must come before the item is moved away below.
  const float share = totalWeight > 0 ? WeightOf(*item) / totalWeight : 0;
  _itemPresenter->Present(Make<UIInventoryItemAdapter>(std::move(item)));
  _probabilityLabel->SetText(NumberText(share, "0.##%"));
}
