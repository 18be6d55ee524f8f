/*
 * Keeps a label in step with the used storage of a merchant. Initialize listens to both counts of
 * the sell state, and a change in either rebuilds the whole text from the two, so the handler can
 * ignore the value it is given.
 */
#include "game/ui/windows/shop/merchant_storage_capacity_indicator.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/economy/merchants/merchant_data_sell.hpp"
#include "game/save/schema/economy/merchant_states.hpp"
#include "game/ui/windows/items/storage/capacity_indicators.hpp"

REGISTER_TYPE(MerchantStorageCapacityIndicator);

void MerchantStorageCapacityIndicator::Describe(Fields& f) { f("label", _label, Fill::Required); }

void MerchantStorageCapacityIndicator::Initialize(Ptr<MerchantDataSell> data) {
  _data = std::move(data);
  MerchantSellState& merchant = _data->MerchantCache();
  for (auto* count : {&merchant.UsedCapacity, &merchant.PreviewExtraUsedCapacity})
    count->ValueChanged.Add(this, [this](const auto&) { UpdateInventoryCapacityLabel(); });
  // Fills the label at once, without waiting for a first change.
  UpdateInventoryCapacityLabel();
}

void MerchantStorageCapacityIndicator::UpdateInventoryCapacityLabel() {
  const MerchantSellState& merchant = _data->MerchantCache();
  // With 12 places used and 3 more in the preview, the label shows 15 against the capacity.
  const int used = merchant.UsedCapacity + merchant.PreviewExtraUsedCapacity;
  _label->Subscribe(
      LocString("Master", "Storage Capacity", CapacityIndicator::CapacityText(used, _data->StorageCapacity(), "/")));
}
