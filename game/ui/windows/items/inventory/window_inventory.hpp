// The bag: all that the hero has, the details of one item with what can be done with it, and a mode for salvaging many.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "game/items/definitions/item_category.hpp"
#include "game/items/usable/context_button.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class ItemFilterBar;
class ItemUICategoryToggle;
class UIInventoryScroll;
class UIItemDetails;
class UILocalizedLabel;

class Window_Inventory : public KorvaneWindow {
 public:
  std::vector<ContextButton> GetButtonsFor(Ptr<IInventoryItem> item);  // for the item's current state
  bool IsSalvaging() const;
  Task<> CancelSalvage();

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // leaves the salvage mode first

 private:
  void ShowCategory(ItemCategory category);
  void InitializeScroll(ItemCategory category, Ptr<IInventoryItem> initialSelection = nullptr);
  ItemCategory Category() const;
  void ShowDetails(Ptr<IInventoryItem> item);
  void Repair(Ptr<IInventoryItem> item);
  Task<> Equip(Ptr<IInventoryItem> item);

  // window_inventory_salvage.cpp
  void EnterSalvage();
  void InitializeSalvageScroll(ItemCategory category, Ptr<IInventoryItem> initialSelection);
  void SelectShownForSalvage();
  void UpdateSalvageInfo();
  Task<> ApplySalvage();

  Ref<UIItemDetails> _details;
  Ref<UIInventoryScroll> _scroll;
  std::vector<Ref<ItemUICategoryToggle>> _toggles;
  Ref<ItemFilterBar> _itemFilter, _salvageFilter;
  Ref<UiButton> _salvageModeEnter, _salvageApply, _salvageCancel, _marks;
  Ref<UILocalizedLabel> _selectedToSalvage;
  Ref<SceneObject> _normalMode, _salvageMode;       // the two bars below the list
  Ref<SceneObject> _nothingSelected, _salvageHint;  // in place of the details
  AssetRef<AudioEffect> _deequipSfxRef, _repairSfxRef;
};
