// Asks for a set of things that its template lays out, and takes them.
#pragma once
#include "engine/core/completion_source.hpp"
#include "game/items/definitions/item_category.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/windows/items/giving/give_item_window.hpp"

// What a slot takes. It is on the same object as the slot's cell; an ISlotFilter on that object can narrow it further.
class Window_GiveItem_Slot : public Component {
 public:
  ::ItemCategory ItemCategory = ::ItemCategory::Any;
  bool Fits(IInventoryItem& item) const;
  void Describe(Fields& f) override { f("category", ItemCategory); }
};

class Window_GiveItem : public GiveItemWindow, public IAsksPlayer {
 public:
  enum class Results { Failure, Success };
  Task<Results> WaitForResult() const { return _completer.Task(); }

  bool AwaitsAnswer() const override { return !_completer.Task().Done(); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Give(std::vector<Ptr<IInventoryItem>> items) override;

  std::vector<Ref<Window_GiveItem_Slot>> _allSlots;
  CompletionSource<Results> _completer{this};
};
