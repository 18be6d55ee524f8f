// The hero's equipment beside the storage that all heroes share. Pieces of one side are picked, and moved all at once.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "game/items/usable/context_button.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class UIInventoryScroll;
class UIItemDetails;
class UILocalizedLabel;
class UiGroup;

// Belongs on the object of a UiGroup of the bag or the storage: the alpha to which that group fades while something is
// selected on the other side.
class Window_Storage_Alpha : public Component {
 public:
  static constexpr float Usual = 0.5f;
  float Alpha = Usual;
  void Describe(Fields& f) override { f("alpha", Alpha); }
};

class Window_Storage : public KorvaneWindow {
 public:
  static bool FilterInventory(IInventoryItem& item);
  static bool FilterStorage(IInventoryItem& item);
  static bool ValidateIntractability(const IInventoryItem& item);  // it may be moved to the other side

  void EnterMultiSelection();
  Task<> CancelSalvage();  // leaves the multi-selection

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // leaves the multi-selection first

 private:
  struct Side {
    bool (*const Filter)(IInventoryItem&);
    const char* const ButtonLabel;
    Ref<UIInventoryScroll> List;
    std::vector<Ref<UiGroup>> Groups;
    LocString Hint;

    bool HasSelection() const;
    void Fill(Ptr<IInventoryItem> selected = nullptr) const;
    void ClearSelection() const;
    void SetTouchable(bool touchable) const;
    void Fade(bool isDimmed) const;
  };

  Task<> FillLists();
  void OnSelectionChanged(Side& side);
  void ShowSelection();
  std::vector<ContextButton> GetButtonsFor(const Side& side);
  void UpdateApplyButton();
  void UpdateFade();
  void ShowMode(bool picks);
  void Move();

  bool IsPickingMany() const { return _salvageMode->ActiveSelf(); }
  Side* Source();  // the side with the selection, or null
  Side& Other(const Side& side) { return &side == &_inventory ? _storage : _inventory; }

  Side _inventory{&FilterInventory, "Store"}, _storage{&FilterStorage, "Get"};
  Ref<UIItemDetails> _details;
  Ref<UiButton> _salvageApply, _salvageCancel;
  Ref<UILocalizedLabel> _selectedToSalvage, _multiSelectTooltipLabel;
  Ref<SceneObject> _salvageMode, _noSpaceTooltip, _tooltip;

  Side* _lastChanged = &_inventory;
  bool _skipSelection = false;  // while ShowSelection empties the selection of the other side
};
