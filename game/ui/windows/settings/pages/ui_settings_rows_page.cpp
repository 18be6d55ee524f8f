/*
 * Keeps the rows, the selected row and the side panel in step with the focus. OnFrame sees the
 * focus reach another row and calls Select, which marks the row, tells the derived page and asks
 * for a Refresh. Refresh queues one RefreshNextFrame at a time, and this ends in RefreshNow, which
 * collects the shown rows, replaces a hidden selection, lays out the panel and calls
 * BuildNavigation.
 */
#include "game/ui/windows/settings/pages/ui_settings_rows_page.hpp"

#include "engine/core/guarded.hpp"
#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/settings/pages/ui_settings_row.hpp"
#include "game/ui/windows/settings/settings_navigation.hpp"
#include "game/ui/windows/settings/window_settings.hpp"

REGISTER_TYPE(UISettingsRowsPage);

void UISettingsRowsPage::Describe(Fields& f) {
  f("window", _window, Fill::Parent);
  f("tab", _tab);
  f("list", _list, Fill::Required);
  f("panel", _panel, Fill::Required);
  f("rows", _rows, Fill::Child);
  f("panelWidth", _panelWidth);
  f("narrowPanelWidth", _narrowPanelWidth);
  f("panelGap", _panelGap);
  f("wideCanvasWidth", _wideCanvasWidth);
  f("tallRowsAspect", _tallRowsAspect);
  f("rowHeight", _rowHeight);
  f("tallRowHeight", _tallRowHeight);
}

void UISettingsRowsPage::Layout() {
  const UiCanvas* canvas = UiCanvas::Of(Tf());
  if (!canvas) return;
  const Vec2 screen = canvas->Root().Area().Size();
  // With the default 1.5, a canvas of 2048 x 1536 (1.33) gets tall rows and one of 1920 x 1080
  // (1.78) doesn't. The lower limit of 1 avoids a division by zero.
  const bool tall = screen.X / std::max(screen.Y, 1.f) < _tallRowsAspect;
  const float panelWidth = !tall && screen.X >= _wideCanvasWidth ? _panelWidth : _narrowPanelWidth;
  _panel->SetLength(Axis::X, panelWidth);
  // The list ends where the panel and the gap begin: with the narrow default panel its right
  // offset is -(660 + 50) = -710.
  _list->SetOffsets(_list->OffsetMin(), {-(panelWidth + _panelGap), _list->OffsetMax().Y});
  for (auto row : _rows) row->SetTall(tall, tall ? _tallRowHeight : _rowHeight);
}

void UISettingsRowsPage::Select(UISettingsRow& row) {
  _selected = &row;
  for (auto each : _rows) each->SetSelected(each == _selected);
  Guarded(this, [&] { OnRowSelected(row); });
  Refresh();
}

void UISettingsRowsPage::OnFrame() {
  const UiEvents* events = UiEvents::Current();
  const Ref<SceneObject> focused = events ? events->Selected() : nullptr;
  // The exchange comes before the other tests, so each change of focus is looked at once, even if
  // it leads nowhere.
  if (std::exchange(_focused, focused) == focused || !focused || !focused->Tf().IsUnder(_window->Tf())) return;
  // Remembers the panel control that has the focus, so that the next change can tell whether the
  // focus left the panel because that control vanished.
  const auto before = std::exchange(_focusedInPanel, focused->Tf().IsUnder(*_panel) ? focused : nullptr);
  const bool hasGone = before && events->ShowsFocus() && !WindowFocus::CanHaveFocus(before);
  for (auto row : _rows)
    if (row != _selected && row->IsShown() && focused->Tf().IsUnder(row->Tf())) {
      if (hasGone)  // the player didn't choose this row: the focus fell to it when a control of the panel vanished
        WindowFocus::Offer(&_selected->Control().Object());
      else
        Select(*row);
      return;
    }
}

void UISettingsRowsPage::Refresh() {
  if (!std::exchange(_refreshQueued, true)) RefreshNextFrame().Detach();
}

Task<> UISettingsRowsPage::RefreshNextFrame() {
  // Clears the flag also if the page stops during the wait, or later calls of Refresh would do
  // nothing. It is still set during RefreshNow, so the Refresh inside Select doesn't queue another
  // round.
  const Finally done{[this] { _refreshQueued = false; }};
  co_await Wait::NextFrame(this);
  if (Running()) RefreshNow();
}

void UISettingsRowsPage::RefreshNow() {
  _shownRows.clear();
  std::ranges::copy_if(_rows, std::back_inserter(_shownRows), [](auto row) { return row->IsShown(); });
  // Up and Down follow this order, which is that of the siblings in the tree and not that of
  // _rows.
  std::ranges::sort(_shownRows, {}, [](auto row) { return row->Tf().SiblingIndex(); });
  if (_shownRows.empty()) return;
  if (!_selected || !_selected->IsShown()) Select(*_shownRows.front());
  UiCanvas::RebuildNow(*_panel);  // details that were just shown haven't been laid out yet
  BuildNavigation();
}

// Relies on RefreshNow for a selected row and at least one shown row.
void UISettingsRowsPage::BuildNavigation() {
  SettingsNavigation::CollectInteractable(*_panel, _panelSelectables);
  UiSelectable* panelEntry = _panelSelectables.empty() ? nullptr : &FirstInReadingOrder(_panelSelectables);
  for (size_t i = 0; i < _shownRows.size(); ++i) {
    UISettingsRow& row = *_shownRows[i];
    row.SetNavigation({.Up = i > 0 ? &_shownRows[i - 1]->Control() : &_window->TabToggle(_tab),
                       .Right = row.ChangesWithSideArrows() ? nullptr : panelEntry,
                       .Down = i + 1 < _shownRows.size() ? &_shownRows[i + 1]->Control() : nullptr});
  }
  if (_window->TabToggle(_tab).IsOn()) _window->LinkTabsTo(_shownRows.front()->Control());  // not while fading out

  SettingsNavigation::Link(_panelSelectables);
  for (auto control : _panelSelectables) {
    UiSelectable::Links links = *control->Navigation();
    // Controls with a neighbour to the left inside the panel keep it; the others lead back to the
    // selected row.
    if (!links.Left) links.Left = &_selected->Control();
    control->Navigate(links);
  }
}

UiSelectable& UISettingsRowsPage::FirstInReadingOrder(std::span<const Ref<UiSelectable>> controls) {
  constexpr float SameLine = 1;
  UiSelectable* first = controls.front().Get();
  for (auto control : controls) {
    const Vec3 towards = control->Tf().Position() - first->Tf().Position();
    // Y grows upwards, and heights within 1 count as the same line, where the leftmost wins.
    // Against a first control at (300, 500), one at (100, 500.5) wins and one at (100, 480) loses.
    if (towards.Y > SameLine || (towards.Y >= -SameLine && towards.X < 0)) first = control.Get();
  }
  return *first;
}
