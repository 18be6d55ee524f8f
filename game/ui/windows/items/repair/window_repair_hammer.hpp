// One hammer and the damaged pieces that it can mend, a blow for each press of the button.
#pragma once
#include <optional>
#include <vector>

#include "game/items/definitions/item_category.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class IRepairHammerData;
class ItemUICategoryToggle;
class RepairPreview;
class UIInventoryItem;
class UIInventoryItemAdapter;
class UIInventoryScroll;
class UIItemDetails;

// Without a list, as a page of another window, it works on the one item that it was given.
class Window_RepairHammer : public KorvaneWindow {
 public:
  // Either may be none. A pinned item stays in the list even if the hammer can do nothing for it.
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
  Ref<SceneObject> _selectHammerOverlay;
};
