// Shows the set that a piece belongs to: which of its pieces the hero wears, and its bonuses. It follows his equipment.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class EquipmentData;
class EquipmentSetData;
class IInventoryItem;
class UIDetailsDescriptionItemPresenter;
class UILocalizedLabel;
class UiGroup;

class UIDetailsDescriptionEquipmentSetPresenter : public Component {
 public:
  using Pieces = std::vector<Ptr<EquipmentData>>;
  static constexpr float InactiveAlpha = 0.4f;

  // To be called once. The lines of the bonuses become siblings of this object, and are added to `dynamicStatsContent`,
  // whose objects the panel destroys.
  void Present(IInventoryItem& inventoryItem, Ptr<EquipmentSetData> set,
               std::vector<Ref<SceneObject>>& dynamicStatsContent);

  static bool IsEquippedInActiveSlot(EquipmentData& equipment);
  static Pieces ViewedFirst(Pieces pieces, Ref<EquipmentData> viewed);

  void Describe(Fields& f) override;

 private:
  struct Requirement {
    Ref<UIDetailsDescriptionItemPresenter> Cell;
    Pieces AnyOf;
  };
  void AddRequirement(Pieces anyOf);
  SceneObject& AddLine(LocString text);
  void ObserveHero();
  void Refresh();

  Ref<UILocalizedLabel> _setName, _statTemplate;
  Ref<Transform> _requiredItemsHolder;
  Ref<UIDetailsDescriptionItemPresenter> _itemPresenterTemplate;

  Ptr<EquipmentSetData> _set;
  std::vector<Requirement> _requiredItems;
  std::vector<Ref<UiGroup>> _setContent;  // dim while the set is incomplete
};
