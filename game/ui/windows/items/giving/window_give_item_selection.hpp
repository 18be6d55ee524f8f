// Somebody asks for certain things: one slot for each, into which the player puts what he hands over.
#pragma once
#include <span>
#include <vector>

#include "engine/core/completion_source.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/items/cell/i_inventory_item_presenter.hpp"

class ItemChoiceOverlay;
class UIInventoryItem;

// It takes nothing from the bag: that is up to the caller.
//
//   auto window = co_await WindowManager::CreateWindowAsync(WindowHandlers::GiveItemSelection);
//   window->Initialize(requirements), window->Open();
//   if (auto answer = co_await window->WaitForResult(); answer.Result == Window_GiveItemSelection::Result::Success) …
class Window_GiveItemSelection : public KorvaneWindow {
 public:
  enum class Result { Failure, Success };
  struct SlotRequirement {  // without a function all is fine
    Callback<bool(IInventoryItem&)> Filter;                 // what the list shows
    Callback<bool(IInventoryItem&)> InteractionValidation;  // what of it can be chosen
  };
  struct ResultsArgs {
    Window_GiveItemSelection::Result Result = Result::Failure;
    std::vector<Ptr<IInventoryItem>> Selection;  // in the order of the requirements
  };

  void Initialize(std::span<const SlotRequirement> slots);
  Task<ResultsArgs> WaitForResult() const { return _completer.Task(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;

 private:
  struct Slot {
    Ref<UIInventoryItem> Cell;
    SlotRequirement Requirement;
  };

  void Put(UIInventoryItem& cell, Ptr<IInventoryItem> item);
  void SlotClicked(const ClickedArgs& click);
  void DeselectClicked(const ClickedArgs& click);
  void SetSelectedSlot(Ref<UIInventoryItem> cell);
  void Confirm();

  Ref<ItemChoiceOverlay> _selectionOverlay;
  Ref<UiButton> _confirm;
  Ref<Transform> _content;
  Ref<UIInventoryItem> _slotTemplate;

  const CompletionSource<ResultsArgs> _completer{this};
  std::vector<Slot> _allSlots;
  Ref<UIInventoryItem> _selectedSlot;  // which is being filled
};
