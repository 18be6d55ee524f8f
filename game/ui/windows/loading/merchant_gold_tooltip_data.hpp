// A tip that says how much gold a merchant can spend on the hero's goods in a day.
#pragma once
#include "game/ui/kit/loading/loading_screen_tooltip_data.hpp"

class MerchantDataSell;

class MerchantGoldTooltipData : public LoadingScreenTooltipData {
 public:
  LocString Text() const override;  // with the amount in place of {0}
  void Describe(Fields& f) override;

 private:
  Ptr<MerchantDataSell> _merchant;
};
