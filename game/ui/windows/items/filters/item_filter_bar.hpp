// The filter of one list: it shows how many items pass, and opens the window in which the player chooses.
#pragma once
#include "engine/scene/component.hpp"
#include "game/ui/windows/items/filters/equipment_item_filter.hpp"

class UILocalizedLabel;
class UiButton;

class ItemFilterBar : public Component {
 public:
  using Source = Callback<std::vector<Ptr<IInventoryItem>>()>;

  Event<> Changed;  // raised when the choice has changed and the bar has refreshed

  void Initialize(ItemCategory category, Source items);  // `items` returns the unfiltered list
  void Refresh();
  bool IsActive() const { return _filter->ActiveCount() > 0; }
  bool Matches(const IInventoryItem& item) const { return _filter->Matches(item); }
  void Clear() { _filter->Clear(); }  // neither raises Changed nor refreshes
  Task<> Open();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<SceneObject> _badge;
  Ref<UILocalizedLabel> _badgeCount, _shownCount;

  const Ptr<EquipmentItemFilter> _filter = Make<EquipmentItemFilter>();
  ItemCategory _category;
  Source _items;
};
