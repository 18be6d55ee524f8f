// The pages about one piece of equipment. A page is shown by making its object active.
#pragma once
#include "engine/scene/component.hpp"

class IInventoryItem;
class UIItemDetails;
class Window_RepairHammer;

// The base class shows the item's details.
class Window_EquipmentDetails_PageBase : public Component {
 public:
  bool AppliesToRings = true;  // false hides its tab for rings

  virtual void Initialize(Ptr<IInventoryItem> item);  // works even while it isn't shown
  virtual bool Back() { return false; }               // true if the page has handled it: the window stays open

  void OnEnabled() override;
  void Describe(Fields& f) override;

 protected:
  Ref<UIItemDetails> _mainDetails;

 private:
  Ptr<IInventoryItem> _item;
};

class Window_EquipmentDetails_RepairHammerPage : public Window_EquipmentDetails_PageBase {
 public:
  void Initialize(Ptr<IInventoryItem> item) override;
  bool Back() override;
  void Describe(Fields& f) override;

 private:
  Ref<Window_RepairHammer> _actualWindow;
};
