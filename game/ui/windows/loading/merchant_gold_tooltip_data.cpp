#include "game/ui/windows/loading/merchant_gold_tooltip_data.hpp"

#include "game/economy/merchants/merchant_data_sell.hpp"

REGISTER_TYPE(MerchantGoldTooltipData);

void MerchantGoldTooltipData::Describe(Fields& f) {
  LoadingScreenTooltipData::Describe(f);
  f("merchant", _merchant, Fill::Required);
}

LocString MerchantGoldTooltipData::Text() const {
  return LoadingScreenTooltipData::Text().With("0", NumberText(_merchant->MaxAvailableGold(), "n0"));
}
