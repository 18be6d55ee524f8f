// Shows the first page of a book. The book counts as read when the window has closed.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class BookData;
class UILocalizedLabel;

class Window_Book : public KorvaneWindow {
 public:
  void Initialize(Ptr<BookData> book);
  void Describe(Fields& f) override;

 private:
  Task<> Read(Ptr<BookData> book);
  Ref<UILocalizedLabel> _title, _page;
};
