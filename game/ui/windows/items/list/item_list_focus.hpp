// Adapts a list of items to keys and gamepads. It is on the list's object.
#pragma once
#include "engine/scene/component.hpp"
#include "game/ui/kit/windows/back_step.hpp"

class UIInventoryItemAdapter;
class UIInventoryScroll;
class UIItemDetails;
class WindowBase;

// While one item is selected at a time, the selection goes with the focus, the focus comes back to the selected cell,
// and a press leads on to the item's buttons, from where Back leads to the list again. If the control that had the
// focus is gone, the focus goes to the list.
class ItemListFocus : public Component, public IBackStep {
 public:
  void OnCreated() override;
  void OnLateFrame() override;
  bool StepBack() override;
  void Describe(Fields& f) override;

 private:
  void JoinSelection(SceneObject& focusedCell);
  void FollowItem();
  void GoToButtons();
  SceneObject* RestingPlace() const;
  SceneObject* OpenTab() const;  // null if the window has none

  Ref<UIInventoryScroll> _list;
  Ref<UIItemDetails> _details;  // a press on a cell leads to the last button here
  Ref<SceneObject> _action;     // a press on a cell leads here if there is no _details
  Ref<WindowBase> _window;
  bool _waitsOnTab = false;               // the focus is on a tab, since the list was empty
  Ref<SceneObject> _lastCell;             // had the focus a frame ago; null if the focus was elsewhere
  Ptr<UIInventoryItemAdapter> _lastItem;  // the item in _lastCell
};
