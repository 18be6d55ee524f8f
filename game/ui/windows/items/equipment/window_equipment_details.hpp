// Shows one piece of equipment in detail: its turning model beside the pages about it.
#pragma once
#include <vector>

#include "game/ui/kit/widgets/pad_shortcuts.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class EquipmentStand;
class IInventoryItem;
class UILocalizedLabel;
class Window_EquipmentDetails_PageBase;
class Window_EquipmentDetails_Tab;

class Window_EquipmentDetails : public KorvaneWindow {
 public:
  void Initialize(Ptr<IInventoryItem> item);  // once it is open
  void ShowItemName(bool show);
  void StepTab(int by);  // wraps around, and skips hidden tabs

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // the shown page's Back comes first

 private:
  void OnTabChanged(size_t index, bool isOn);

  Ref<UILocalizedLabel> _itemName;
  std::vector<Ref<Window_EquipmentDetails_Tab>> _tabs;
  std::vector<Ref<Window_EquipmentDetails_PageBase>> _pages;  // one for each tab
  Ref<EquipmentStand> _stand;
};

// A shoulder button of the gamepad that switches the window to the next or the previous tab.
class Window_EquipmentDetails_TabShortcut : public PadShortcutBase {
 public:
  void Describe(Fields& f) override;

 private:
  void Use() override;

  int _step = 1;
};
