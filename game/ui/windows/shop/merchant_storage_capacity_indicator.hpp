// Shows how much of a merchant's limit of items is used up, including the items that the hero has selected to sell.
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
