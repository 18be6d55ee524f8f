// One hammer and the damaged pieces that it can mend, a blow for each press of the button.
#pragma once
#include <vector>

#include "game/items/definitions/item_category.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class IRepairHammerData;
class ItemUICategoryToggle;
class RepairPreview;
class UIInventoryItem;
class UIInventoryScroll;
class UIItemDetails;
class UiGroup;

// Without a list, as a page of another window, it works on the one item that it was given.
class Window_RepairHammer : public KorvaneWindow {
 public:
  // Either item may be null. While a pinned item is damaged, it is listed even if this hammer can't mend it.
  void Initialize(Ptr<IInventoryItem> repairHammer, Ptr<IInventoryItem> itemToRepair, bool pinItemToRepair = true);
  void InitializeWithBestHammer(Ptr<IInventoryItem> itemToRepair);

  SceneObject& SelectHammerOverlay() const { return *_selectHammerOverlay; }
  void InternalBack() override;  // closes the overlay first

  void RefreshItemsToRepair(ItemCategory category);
  bool Filter(const IInventoryItem& item) const;
  bool CanRepairNow(const IInventoryItem& item) const;
  bool IsPinned(const IInventoryItem& item) const;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void BindList();
  void Strike();
  void UpdateSelectedItemUI();
  Ptr<IInventoryItem> SelectedItem() const;
  Ptr<IInventoryItem> PickNextToRepair() const;
  ItemCategory ListedCategory() const;

  void SetHammer(Ptr<IInventoryItem> hammer);
  void PresentHammer();
  void DropHammer();
  void ListHammers();
  void OfferHammer(Ptr<IInventoryItem> hammer);
  void HammerClicked();
  Task<> HideSelectionOverlay();
  void SetOverlayShown(bool shown);
  void FocusNextStep();

  Ref<UIInventoryScroll> _scroll, _selectHammerScroll;
  std::vector<Ref<ItemUICategoryToggle>> _toggles;
  Ref<UIItemDetails> _hummerDetails;
  Ref<UiButton> _repair, _cancelChoice;
  Ref<UIInventoryItem> _selectedPresenter, _hammerPresenter;
  Ref<RepairPreview> _preview;
  Ref<UiGroup> _bench;  // all that the overlay covers
  Ref<SceneObject> _selectHammerOverlay, _buttonsHolder, _noHammersCount, _noSelectedItem, _selectHammerTooltip,
      _repairLimitReachedTooltip;

  Ptr<IInventoryItem> _hammer, _itemToRepair, _pendingSelection, _pinnedItem;
  Ref<IRepairHammerData> _repairHammerData;
  Subscription _hammerCount;
};
