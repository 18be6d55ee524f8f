// Makes a list of items pleasant for keys and gamepads. It stands beside the list.
#pragma once
#include "engine/scene/component.hpp"
#include "game/ui/kit/windows/back_step.hpp"

class UIInventoryItemAdapter;
class UIInventoryScroll;
class UIItemDetails;
class WindowBase;

// While one item is selected at a time, the selection goes with the focus, the focus comes back to the selected cell,
// and a press leads on to the item's buttons, from where Back leads to the list again. A window that has lost the place
// of its focus finds it in the list.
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
  SceneObject* OpenTab() const;  // none if the window has none

  Ref<UIInventoryScroll> _list;
  Ref<UIItemDetails> _details;  // whose last button comes first
  Ref<SceneObject> _action;     // or the one button that all items share
  Ref<WindowBase> _window;
  bool _waitsOnTab = false;               // since the list was empty
  Ref<SceneObject> _lastCell;             // that had the focus a frame ago; none if the focus was elsewhere
  Ptr<UIInventoryItemAdapter> _lastItem;  // in it
};
