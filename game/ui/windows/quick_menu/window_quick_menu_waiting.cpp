/*
 * Shows the full list of waiting items as rows cloned from a template, and opens an item when its
 * row is clicked. Initialize has to come before Open, since opening already binds rows with their
 * icons. While the window is open, a loop collects the items again and links the rows anew when
 * the number of visible ones changes.
 */
#include "game/ui/windows/quick_menu/window_quick_menu_waiting.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/settings/settings_navigation.hpp"

REGISTER_TYPE(Window_QuickMenuWaiting);

void Window_QuickMenuWaiting::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("sheet", _sheet, Fill::Required);
  f("list", _list, Fill::Required);
  f("rowTemplate", _rowTemplate, Fill::Required);
  f("refreshSeconds", _refreshSeconds);
  f("width", _width);
  f("narrowWidth", _narrowWidth);
  f("wideCanvasWidth", _wideCanvasWidth);
  f("overhang", _overhang);
}

Window_QuickMenuWaiting& Window_QuickMenuWaiting::Initialize(QuickMenuWaitingIcons icons) {
  _icons = std::move(icons);
  return *this;
}

void Window_QuickMenuWaiting::OnCreated() {
  KorvaneWindow::OnCreated();
  // The template only serves for cloning, and hiding it keeps an empty row out of the list.
  _rowTemplate->Object().SetActive(false);
  Opening.Add(this, &Window_QuickMenuWaiting::OnOpening);
  Closing.Add(this, [this](WindowBase&) { _refreshing.Cancel(); });
}

void Window_QuickMenuWaiting::OnOpening(WindowBase&) {
  const bool isWide = Canvas().Area().Length(Axis::X) >= _wideCanvasWidth;
  // The overhang comes on top of the chosen width, so the sheet is wider than the setting by that
  // much.
  _sheet->SetLength(Axis::X, (isWide ? _width : _narrowWidth) + _overhang);
  Refresh();
  _refreshing = CancelSource::Linked(this);
  RefreshLoop(_refreshing).Detach();
  NavigateNextFrame().Detach();
}

bool Window_QuickMenuWaiting::Refresh() {
  const auto items = QuickMenuWaiting::Collect();
  // Rows are added when needed and never removed, so each gets its click handler once. If 5 items
  // shrink to 3, two rows are hidden and used again later.
  while (_rows.size() < items.size()) {
    _rows.push_back(&Clone(*_rowTemplate, Place::Under(*_list)));
    _rows.back()->Clicked.Add(this, &Window_QuickMenuWaiting::OnRowClicked);
  }
  bool changed = false;
  for (size_t i = 0; i < _rows.size(); ++i) {
    const bool visible = i < items.size();
    if (visible) _rows[i]->Bind(items[i], _icons.For(items[i].Kind));
    // The old state has to be read before SetActive overwrites it. New content in rows that stay
    // visible doesn't count as a change.
    changed |= _rows[i]->Object().ActiveSelf() != visible;
    _rows[i]->Object().SetActive(visible);
  }
  return changed;
}

Task<> Window_QuickMenuWaiting::RefreshLoop(CancelToken token) {
  while (true) {
    co_await Wait::Seconds(_refreshSeconds, token, Clock::Unscaled);
    if (Refresh()) NavigateNextFrame().Detach();
  }
}

Task<> Window_QuickMenuWaiting::NavigateNextFrame() {
  co_await Wait::NextFrame(this);
  if (IsClosingOrClosed()) co_return;
  std::vector<Ref<UiSelectable>> rows;
  SettingsNavigation::CollectInteractable(*_list, rows);
  // The rows form a plain column that doesn't wrap: the first has no link up, the last none down,
  // and a single row has neither.
  for (size_t i = 0; i < rows.size(); ++i)
    rows[i]->Navigate(
        UiSelectable::Links{.Up = i > 0 ? rows[i - 1] : nullptr, .Down = i + 1 < rows.size() ? rows[i + 1] : nullptr});

  // The focus goes to the first row only if the selection is outside the list or missing, so a
  // refresh leaves the player on the current row.
  const SceneObject* selected = UiEvents::Current() ? UiEvents::Current()->Selected() : nullptr;
  if (!rows.empty() && !(selected && selected->Tf().IsUnder(*_list))) WindowFocus::Offer(&rows.front()->Object());
}

void Window_QuickMenuWaiting::OnRowClicked(const QuickMenuWaitingItem& item) {
  // Unlike the hub, this list closes itself first and then starts the item's task.
  Close();
  item.Open().Detach();
}
