// Asks into which of the hero's slots an item is to go, puts it there and closes.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class PlayerEquipmentSlot;
class UIInventoryItem;
class UILocalizedLabel;

class Window_EquipQuickSlots : public KorvaneWindow {
 public:
  void Initialize(Ptr<IInventoryItem> inventoryItem);  // throws for armour of a category that has no slot
  void Describe(Fields& f) override;

 private:
  void ShowGroup(Ref<SceneObject> group);
  void PresentSlot(UIInventoryItem& cell, PlayerEquipmentSlot& slot, Ptr<IInventoryItem> newItem, bool fits = true);
  Task<> Equip(Ref<PlayerEquipmentSlot> slot, Ptr<IInventoryItem> newItem);

  Ref<UIInventoryItem> _newItem, _singleSlot, _ringSlot1, _ringSlot2, _rightArm1, _rightArm2, _leftArm1, _leftArm2;
  Ref<SceneObject> _singleSlotHolder, _ringsSlotsHolder, _weaponsSlotsHolder;
  Ref<UILocalizedLabel> _singleSlotName;
  Ptr<AudioEffect> _equipSfx;
};
