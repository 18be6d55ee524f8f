// Offers the types, rarities and grades that there are in a list, each with the number of its items.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/items/filters/equipment_item_filter.hpp"

class UILocalizedLabel;
class UiGraphic;
class UiGroup;
class UiRect;
class UiScroll;

class Window_EquipmentFilter_Option : public Component {
 public:
  void SetType(LocString name);
  void SetRarity(Color color, LocString name);
  void SetGrade(int stars);
  void SetState(bool selected, int count);
  UiButton& Button() const { return *_button; }
  void Describe(Fields& f) override;

 private:
  void Show(bool swatch, int stars);

  Ref<UiButton> _button;
  Ref<UiGroup> _canvasGroup;
  Ref<UiGraphic> _swatch;
  Ref<Transform> _stars;
  Ref<UILocalizedLabel> _label, _count;
  Ref<SceneObject> _selected;
  float _emptyAlpha = 0.45f;
};

class Window_EquipmentFilter : public KorvaneWindow {
 public:
  // Every choice goes into the filter at once.
  void Initialize(Ptr<EquipmentItemFilter> filter, std::vector<Ptr<IInventoryItem>> items, ItemCategory category);
  void Describe(Fields& f) override;

 private:
  using Filter = EquipmentItemFilter;

  template <class T> std::vector<T> Offered(T (*valueOf)(const IInventoryItem&), T nothing) const;
  template <class T> Window_EquipmentFilter_Option& Spawn(Transform& container, T value, void (Filter::*toggle)(T),
                                                          bool (Filter::*has)(T) const,
                                                          int (Filter::*count)(Filter::Items, T) const);
  void Build();
  void FitFrame();  // no higher than its options need
  void Refresh();

  Ref<UILocalizedLabel> _title;
  Ref<Window_EquipmentFilter_Option> _optionTemplate;
  Ref<UiRect> _frame;
  Ref<UiScroll> _options;
  Ref<UiButton> _reset, _done;
  Ref<SceneObject> _typesSection, _raritiesSection, _gradesSection, _nothingOffered;
  Ref<Transform> _typesContainer, _raritiesContainer, _gradesContainer;

  Ptr<Filter> _filter;
  std::vector<Ptr<IInventoryItem>> _items;
  Event<> _refreshOptions;
};
