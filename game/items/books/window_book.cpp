#include "game/items/books/window_book.hpp"

#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/books/book_data.hpp"

REGISTER_TYPE(Window_Book);

void Window_Book::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("page", _page, Fill::Required);
}

void Window_Book::Initialize(Ptr<BookData> book) { Read(std::move(book)).Detach(); }

Task<> Window_Book::Read(Ptr<BookData> book) {
  _title->Subscribe(book->Title());
  if (!book->Pages().empty()) _page->Subscribe(book->Pages().front());
  co_await WaitForClosed();
  BookCallbacks::CallBack(*book);
}
