// The list that a slot opens over its page: the hero's items of some kind, their details, and "Select".
#pragma once
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

class UIItemDetails;
class UiButton;
class UiGroup;

// Its template is "ItemChoice", which begins inactive. The window gives Back to `Hide` while it `IsShown`.
class ItemChoiceOverlay : public Component {
 public:
  Event<Ptr<IInventoryItem>> Chosen;  // before it hides
  Event<> Hidden;

  void Show(UIInventoryScroll::Filter filter);
  Task<> Hide();
  bool IsShown() const { return Object().ActiveSelf(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Offer();
  void Choose(Ptr<IInventoryItem> item);
  void Focus(SceneObject* control) const;

  Ref<UIInventoryScroll> _choices;
  Ref<UIItemDetails> _details;
  Ref<UiButton> _cancelChoice;
  Ref<UiGroup> _covered;  // the page below, which keys and gamepads must not reach meanwhile
};
