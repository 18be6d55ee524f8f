// What the hero wears, slot by slot. Pressing a slot lists what fits into it.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "game/items/usable/context_button.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class EquipmentCompare;
class HeroStats;
class IEquipmentSlot;
class ItemFilterBar;
class UIInventoryScroll;
class UIInventorySlot;
class UIItemDetails;

class Window_Equipment : public KorvaneWindow {
 public:
  bool IsSlotSelectionOpen() const { return _selectionOverlay->ActiveSelf(); }
  Ref<UIInventorySlot> SelectedSlot() const { return _selectedSlot; }
  void SetSelectedSlot(Ref<UIInventorySlot> slot);                     // the others are dimmed
  std::vector<ContextButton> GetButtonsFor(Ptr<IInventoryItem> item);  // for the selected slot

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // closes the list of a slot first

 private:
  void BindSlots();
  void FollowHand(Ref<UIInventorySlot> firstSet, Ref<UIInventorySlot> secondSet);
  void SelectSlot(Ref<UIInventorySlot> slot);
  void InitializeScroll(Ptr<IInventoryItem> initialSelection);
  void OnEquippedItemChanged(IEquipmentSlot& slot);
  void ShowDetails(Ptr<IInventoryItem> item);
  Task<> Equip(Ptr<IInventoryItem> item);
  Task<> CloseSelection();

  Ref<UIInventorySlot> _mainWeapon, _secondaryWeapon, _mainWeapon2, _secondaryWeapon2, _helmet, _body, _arms, _legs,
      _ring1, _ring2, _pendant, _potion;
  std::vector<Ref<UIInventorySlot>> _allSlots;
  Ref<UiButton> _switchMainHand, _switchSecondaryHand, _leaveSelection;
  Ref<SceneObject> _hideWhenSelected, _selectionOverlay, _nothingSelected;
  Ref<HeroStats> _heroStats;
  Ref<UIItemDetails> _detailsPanel;
  Ref<UIInventoryScroll> _scroll;
  Ref<EquipmentCompare> _compare;
  Ref<ItemFilterBar> _itemFilter;
  AssetRef<AudioEffect> _equipSfxRef, _deequipSfxRef, _repairSfxRef;

  Ref<UIInventorySlot> _selectedSlot;
};
