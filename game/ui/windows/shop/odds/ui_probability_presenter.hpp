// An item that a chest may hold, and its probability among the items of the same list.
#pragma once
#include "engine/scene/component.hpp"

class IInventoryItem;
class UIInventoryItem;
class UILocalizedLabel;

class UIProbabilityPresenter : public Component {
 public:
  static float WeightOf(const IInventoryItem& item);  // 0 if the item has no definition
  void Initialize(Ptr<IInventoryItem> item, float totalWeight);
  void Describe(Fields& f) override;

 private:
  Ref<UIInventoryItem> _itemPresenter;
  Ref<UILocalizedLabel> _probabilityLabel;
};
