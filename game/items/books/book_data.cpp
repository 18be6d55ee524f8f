#include "game/items/books/book_data.hpp"

#include "engine/core/start_up.hpp"
#include "game/app/facade.hpp"
#include "game/save/schema/storage.hpp"

REGISTER_TYPE(BookData);

static Table<std::string, Callback<void()>> callbacks;
START_UP(ResetStatics, [] { callbacks.Clear(); });

void BookData::Describe(Fields& f) {
  GenericItem::Describe(f);
  f("title", _title), f("pages", _pages), f("callback", _callback);
}

void BookCallbacks::Register(const std::string& name, Callback<void()> action) { callbacks[name] = std::move(action); }

void BookCallbacks::CallBack(const BookData& book) {
  auto& wasRead = Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates[book.Guid()].State;
  if (wasRead) return;
  wasRead = true;
  if (auto* action = callbacks.Find(book.Callback())) (*action)();
}
