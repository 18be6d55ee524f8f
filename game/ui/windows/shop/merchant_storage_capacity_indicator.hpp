// How much a merchant has taken today, with what the hero is about to sell.
#pragma once
#include "engine/scene/component.hpp"

class MerchantDataSell;
class UILocalizedLabel;

class MerchantStorageCapacityIndicator : public Component {
 public:
  void Initialize(Ptr<MerchantDataSell> data);
  void Describe(Fields& f) override;

 private:
  void UpdateInventoryCapacityLabel();

  Ref<UILocalizedLabel> _label;
  Ptr<MerchantDataSell> _data;
};
