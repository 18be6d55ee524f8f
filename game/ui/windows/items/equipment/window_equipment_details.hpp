// One piece of equipment at large: its model, turning, beside the pages about it.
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
  void StepTab(int by);  // round and round, past those that are hidden

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // the page that is shown is asked first

 private:
  void OnTabChanged(size_t index, bool isOn);

  Ref<UILocalizedLabel> _itemName;
  std::vector<Ref<Window_EquipmentDetails_Tab>> _tabs;
  std::vector<Ref<Window_EquipmentDetails_PageBase>> _pages;  // one for each tab
  Ref<EquipmentStand> _stand;
};

// A shoulder of the gamepad that goes to the next tab of that window, or to the one before.
class Window_EquipmentDetails_TabShortcut : public PadShortcutBase {
 public:
  void Describe(Fields& f) override;

 private:
  void Use() override;

  int _step = 1;
};
