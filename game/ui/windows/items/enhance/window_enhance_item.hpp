// The two places of an EnhanceBench: a window of its own, and a page of the window about one piece.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details_pages.hpp"

class EnhanceBench;
class EquipmentStand;
class UILocalizedLabel;

class Window_EnhanceItem : public KorvaneWindow {
 public:
  void Initialize(Ptr<IInventoryItem> item);  // once it is open
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // the bench's Back comes first

 private:
  Ref<UILocalizedLabel> _itemName;
  Ref<EquipmentStand> _stand;
  Ref<EnhanceBench> _bench;
};

class Window_EquipmentDetails_EnhanceItemPage : public Window_EquipmentDetails_PageBase {
 public:
  void Initialize(Ptr<IInventoryItem> item) override;
  bool Back() override;
  void Describe(Fields& f) override;

 private:
  Ref<EnhanceBench> _bench;
};
