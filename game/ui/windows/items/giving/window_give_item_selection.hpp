// Asks for things that a person or a quest needs. The hero still has them when it closes: who asked takes them.
//
//   const auto given = co_await AskForItems({{.Filter = {this, &Npc_Ferryman::IsCoin}}}, "give-coin");
#pragma once
#include "engine/core/completion_source.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/windows/items/giving/give_item_window.hpp"

class UILocalizedLabel;

class Window_GiveItemSelection : public GiveItemWindow, public IAsksPlayer {
 public:
  struct SlotRequirement {
    UIInventoryScroll::Filter Filter;                 // what the list shows; none: all that he has
    UIInventoryScroll::Filter InteractionValidation;  // what of that can be chosen; none: all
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

// Opens the window, and takes from the hero what he gives. Nothing if he leaves. `wish` is the text of "Master" that
// tells what is asked for. The handlers may be those of a person who is gone before the answer comes.
Task<std::vector<Ptr<IInventoryItem>>> AskForItems(std::vector<Window_GiveItemSelection::SlotRequirement> slots,
                                                   ::Name wish);
