// Books, and what happens when one is read for the first time.
#pragma once
#include "engine/core/table.hpp"
#include "game/items/definitions/generic_item.hpp"
#include "game/items/usable/context_button.hpp"

class BookData : public GenericItem, public IContextButtonProvider {
 public:
  const LocString& Title() const { return _title; }
  const std::vector<LocString>& Pages() const { return _pages; }
  const std::string& Callback() const { return _callback; }  // its name in BookCallbacks; may be empty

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
void Register(const std::string& name, Callback<void()> action);  // valid until the game is restarted
void CallBack(const BookData& book);                              // once: marks the book as read, runs its callback
}  // namespace BookCallbacks
