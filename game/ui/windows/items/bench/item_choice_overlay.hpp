// The list that a slot opens over its page: the hero's items of some kind, their details, and a button to take one.
#pragma once
#include "game/items/usable/context_button.hpp"
#include "game/ui/windows/items/bench/page_overlay.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

class ItemUICategoryToggle;
class UIItemDetails;

// Its template is "ItemChoice".
class ItemChoiceOverlay : public PageOverlay {
 public:
  struct Request {
    UIInventoryScroll::Filter Lists;
    UIInventoryScroll::Filter Accepts;             // listed items that fail this can't be picked
    Ptr<IInventoryItem> InSlot;                    // selected at first; its button takes it out of the slot
    int (*Rank)(const IInventoryItem&) = nullptr;  // items with a lower one are listed first
    std::string ChooseLabel = "Select", TakeOutLabel = "Deequip";
    bool (*HasTab)(ItemCategory) = nullptr;  // which categories have a tab, besides the tab for all
  };

  Event<Ptr<IInventoryItem>> Chosen;  // raised before it hides; null empties the slot

  void Show(Request request);
  void Show(UIInventoryScroll::Filter filter) { Show(Request{.Lists = std::move(filter)}); }

  UIInventoryScroll& Choices() const { return *_choices; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowTabs();
  void Offer();
  void Choose(Ptr<IInventoryItem> item);

  Ref<UIInventoryScroll> _choices;
  Ref<UIItemDetails> _details;
  std::vector<Ref<ItemUICategoryToggle>> _toggles;

  Request _request;
};
