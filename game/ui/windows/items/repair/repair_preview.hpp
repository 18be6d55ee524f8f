// An item's durability now and after one blow, with the hammer's cap and its chance to break.
#pragma once
#include "engine/scene/component.hpp"

class IInventoryItem;
class IRepairHammerData;
class UILocalizedLabel;
class UiImage;
class UiRect;

class RepairPreview : public Component {
 public:
  void Show(Ref<IInventoryItem> item, Ref<IRepairHammerData> hammer);  // either may be null

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowCap(float cap);

  Ref<SceneObject> _durabilityHolder;
  Ref<UiImage> _currentDurability, _newDurability;
  Ref<UiRect> _repairLimitIndicator;
  Ref<UILocalizedLabel> _repairLimitLabel, _currentDurabilityLabel, _addDurabilityLabel, _breakChanceLabel;
  Ref<SceneObject> _breakChanceHolder;
};
