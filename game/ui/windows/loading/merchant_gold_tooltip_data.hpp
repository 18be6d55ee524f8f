// A tip that tells how much gold a merchant has for what he buys.
#pragma once
#include "game/ui/kit/loading/loading_screen_tooltip_data.hpp"

class MerchantDataSell;

class MerchantGoldTooltipData : public LoadingScreenTooltipData {
 public:
  LocString Text() const override;  // the amount stands at {0}
  void Describe(Fields& f) override;

 private:
  Ptr<MerchantDataSell> _merchant;
};
