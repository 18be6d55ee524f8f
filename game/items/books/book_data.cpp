#include "game/items/books/book_data.hpp"

#include "engine/core/start_up.hpp"
#include "game/items/books/window_book.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

REGISTER_TYPE(BookData);

static Table<std::string, Callback<void()>> callbacks;
START_UP(ResetStatics, [] { callbacks.Clear(); });

std::vector<ContextButton> BookData::ContextItems() {
  return {{ContextButtonType::Neutral, "Read", {this, [this](Ptr<IInventoryItem>) { Show().Detach(); }}}};
}

Task<> BookData::Show() {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Book>);
  window->Initialize(this);
  window->Open();
}

void BookData::Describe(Fields& f) {
  GenericItem::Describe(f);
  f("title", _title);
  f("pages", _pages);
  f("callback", _callback);
}

void BookCallbacks::Register(const std::string& name, Callback<void()> action) { callbacks[name] = std::move(action); }

void BookCallbacks::CallBack(const BookData& book) {
  auto& wasRead = Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates[book.Guid()].State;
  if (wasRead) return;
  wasRead = true;
  if (auto* action = callbacks.Find(book.Callback())) (*action)();
}
