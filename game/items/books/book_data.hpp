// Books, and what happens when one is read for the first time.
#pragma once
#include "engine/core/table.hpp"
#include "game/items/definitions/generic_item.hpp"
#include "game/items/usable/context_button.hpp"

class BookData : public GenericItem, public IContextButtonProvider {
 public:
  const LocString& Title() const { return _title; }
  const std::vector<LocString>& Pages() const { return _pages; }
  const std::string& Callback() const { return _callback; }  // the name of one of BookCallbacks; may be empty

  std::vector<ContextButton> ContextItems() override;
  void OnPickedUp() override { Show().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> Show();

  LocString _title;
  std::vector<LocString> _pages;
  std::string _callback;
};

namespace BookCallbacks {
void Register(const std::string& name, Callback<void()> action);  // for this start of the game
void CallBack(const BookData& book);                              // notes that the hero has read it
}  // namespace BookCallbacks
