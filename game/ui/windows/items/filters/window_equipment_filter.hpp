// Offers the types, rarities and grades that there are in a list, each with the number of its items. In its loot mode
// it edits the LootFilter.
#pragma once
#include <vector>

#include "game/items/pickups/loot_filter.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/items/filters/equipment_item_filter.hpp"

class Sprite;
class UILocalizedLabel;
class UiRect;
class UiScroll;
class Window_EquipmentFilter_LootTab;
class Window_EquipmentFilter_Option;

class Window_EquipmentFilter : public KorvaneWindow {
 public:
  // Every choice changes the filter immediately.
  void Initialize(Ptr<EquipmentItemFilter> filter, std::vector<Ptr<IInventoryItem>> items, ItemCategory category);
  void InitializeLoot();  // every choice changes the settings immediately

  void Describe(Fields& f) override;

 private:
  using Filter = EquipmentItemFilter;
  struct TypeIcon {
    ItemCategory Category;
    Ptr<Sprite> Icon;
    void Describe(Fields& f);
  };

  template <class T> std::vector<T> Offered(T (*valueOf)(const IInventoryItem&), T nothing) const;
  template <class T> Window_EquipmentFilter_Option& Spawn(Transform& container, T value, void (Filter::*toggle)(T),
                                                          bool (Filter::*has)(T) const,
                                                          int (Filter::*count)(Filter::Items, T) const);
  Window_EquipmentFilter_Option& NewOption(Transform& container);
  void Build();
  Ptr<Sprite> IconFor(ItemCategory type) const;
  void FitFrame();  // makes it no higher than the options need
  void Refresh();

  // window_equipment_filter_loot.cpp
  using FlagOf = Callback<ObservableProperty<bool>*(ItemCategory)>;
  Window_EquipmentFilter_Option& SpawnLoot(Transform& container, FlagOf flagOf, bool locked);
  LootFilter::OptionList FlagsOfTab(const FlagOf& flagOf) const;
  void SelectLootTab(Window_EquipmentFilter_LootTab& tab);
  void RefreshLoot();

  Ref<UILocalizedLabel> _title, _lootHint;
  Ref<Window_EquipmentFilter_Option> _optionTemplate;
  Ref<UiRect> _frame;
  Ref<UiScroll> _options;
  Ref<UiButton> _reset, _done;
  Ref<SceneObject> _typesSection, _raritiesSection, _gradesSection, _nothingOffered;
  Ref<Transform> _typesContainer, _raritiesContainer, _gradesContainer;
  Ref<SceneObject> _lootTabsSection;
  std::vector<Ref<Window_EquipmentFilter_LootTab>> _lootTabs;
  std::vector<TypeIcon> _typeIcons;
  Ptr<Sprite> _defaultTypeIcon;

  Ptr<Filter> _filter;
  std::vector<Ptr<IInventoryItem>> _items;
  Ref<Window_EquipmentFilter_LootTab> _lootTab;
  Event<> _refreshOptions;
};
