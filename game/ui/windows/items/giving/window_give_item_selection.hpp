// Asks for things that a person or a quest needs. The window doesn't take them from the hero: AskForItems does.
//
//   auto given = co_await AskForItems({{.Filter = {this, &Npc_Philesta_Priestess::IsOffering}}}, "give-offering");
#pragma once
#include "engine/core/completion_source.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/windows/items/giving/give_item_window.hpp"

class UILocalizedLabel;

class Window_GiveItemSelection : public GiveItemWindow, public IAsksPlayer {
 public:
  struct SlotRequirement {
    UIInventoryScroll::Filter Filter;                 // which of the hero's items are listed; empty: all
    UIInventoryScroll::Filter InteractionValidation;  // which of these can be chosen; empty: all
  };
  enum class Results { Failure, Success };
  struct ResultsArgs {
    Results Result = Results::Failure;
    std::vector<Ptr<IInventoryItem>> Selection;  // one for each requirement, in their order
  };

  void Initialize(std::vector<SlotRequirement> slots, ::Name wish);  // before it opens
  Task<ResultsArgs> WaitForResult() const { return _completer.Task(); }

  bool AwaitsAnswer() const override { return !_completer.Task().Done(); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Give(std::vector<Ptr<IInventoryItem>> items) override;

  Ref<Transform> _content;
  Ref<UIInventoryItem> _slotTemplate;
  Ref<UILocalizedLabel> _wish;
  CompletionSource<ResultsArgs> _completer{this};
};

// Opens the window, takes the chosen items from the hero and returns them; empty if he leaves. `wish` is the entry of
// the table "Master" that says what is asked for. A filter whose owner is destroyed lets every item through.
Task<std::vector<Ptr<IInventoryItem>>> AskForItems(std::vector<Window_GiveItemSelection::SlotRequirement> slots,
                                                   ::Name wish);
