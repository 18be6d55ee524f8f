/*
 * Shows a long log with few rows, each bound to a record in FilteredLogs. Every frame the rows
 * move, gaps close, rows outside the area go to a pool and free space is filled with neighbouring
 * records. Clearing or filtering releases all rows, and the next frame starts again from the
 * scroll bar's value, which holds the position while there are no rows. _scrollToEndEnabled tells
 * whether new records are followed; _velocity carries inertia, the pull back from an edge and the
 * run to the end. Heights count upwards from the upper edge, so rows in view lie between 0 and
 * -Height().
 */
#include "game/devtools/console/log_list/logs_list.hpp"

#include "engine/input/input_feel.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/console/log_list/custom_scroll_bar.hpp"
#include "game/devtools/console/log_list/log_presenter.hpp"
#include "game/devtools/console/log_list/message_type_toggle.hpp"
#include "game/devtools/console/log_list/search_input_field.hpp"
#include "game/devtools/console/theme/ui_theme.hpp"
#include "game/devtools/debug_command.hpp"

REGISTER_TYPE(UILogsList);

DEBUG_COMMAND(&UILogsList::Expand, {.Prefix = "console",
                                    .Name = "fold-in",
                                    .Description = "Fold in all messages",
                                    .Options = {{.Name = "expand",
                                                 .Default = "false",
                                                 .Description = "Set this flag to expand all message instead",
                                                 .AlternativeNames = {"e"}}},
                                    .DisplayOptions = CommandDisplayOptions::Console});
DEBUG_COMMAND(&UILogsList::FilterItems,
              {.Prefix = "console",
               .Name = "filter",
               .Description = "Filter console messages by message type or/and search string",
               .Options = {{"search", "", "Substring to search in all console messages", {"s"}},
                           {"excludeInfo", "false", "Hide info messages", {"i"}},
                           {"excludeWarning", "false", "Hide warning messages", {"w"}},
                           {"excludeError", "false", "Hide error messages", {"e"}},
                           {"inverseFlags",
                            "false",
                            "Inverse opt flags to Negative values. Example: console.filter -nisNullReference\r\n"
                            "It means find all info messages with \"NullReference\" substring. Other words - '-ni' "
                            "means exclude all but info messages",
                            {"n"}}},
               .DisplayOptions = CommandDisplayOptions::Console});
DEBUG_COMMAND(&UILogsList::AutoScroll,
              {.Prefix = "console",
               .Name = "scroll-auto",
               .Description = "Enable auto scroll to last message in the console",
               .Options = {{"disable", "false", "Set this flag to disable auto scroll instead", {"d"}}},
               .DisplayOptions = CommandDisplayOptions::Console});
DEBUG_COMMAND(&UILogsList::ScrollNormalize,
              {.Prefix = "console",
               .Name = "scroll-to",
               .Description = "Scroll console to provided normalized position",
               .Options = {{.Name = "normalizedPosition",
                            .Description = "Normalized position to scroll the console. in rage [0,1]",
                            .AlternativeNames = {"n"},
                            .AvailableValues = {"0", "0.5", "1"}}},
               .DisplayOptions = CommandDisplayOptions::Console});

namespace {
constexpr float ToTheEnd = 5000;      // units a second, while newer records wait below
constexpr size_t MostToScroll = 100;  // records
constexpr float Tolerated = 1;        // the gap between two rows that is left as it is, in units

LogsContainer& Records() { return DebugConsole::Instance->Logs; }
}  // namespace

void UILogsList::Describe(Fields& f) {
  f("template", _template, Fill::Required);
  f("content", _content, Fill::Required);
  f("scrollbar", _scrollbar, Fill::Required);
  f("searchInput", _searchInput, Fill::Required);
  f("logs", _logs, Fill::Required);
  f("warnings", _warnings, Fill::Required);
  f("errors", _errors, Fill::Required);
  f("scrollToEnd", _scrollToEnd, Fill::Required);
  f("elasticity", _elasticity);
  f("elasticityVelocity", _elasticityVelocity);
  f("decelerationRate", _decelerationRate);
  f("wheelStep", _wheelStep);
  f("inertia", _inertia);
}

void UILogsList::OnCreated() {
  // Records() needs the console's instance, so without one the list switches itself off before it
  // subscribes to anything.
  if (!DebugConsole::Instance) {
    SetEnabled(false);
    return;
  }
  // Clear destroys the records and Filter numbers them anew, so no row may keep its record.
  // Release doesn't read the record, which is already gone when Cleared is raised.
  auto renew = [this] {
    ReleaseAll();
    UpdateFilterCounts();
  };
  Records().Cleared.Add(this, renew);
  Records().Filtered.Add(this, renew);
  // New records need no row here: Fill finds them through Next once there is space below.
  Records().Added.Add(this, [this](const LogRecord&) { UpdateFilterCounts(); });
  _scrollbar->Changed.Add(this, &UILogsList::ScrollNormalize);
  for (auto* toggle : {&_logs, &_warnings, &_errors}) (*toggle)->Toggled.Add(this, &UILogsList::UpdateFilter);
  _searchInput->ValueChanged.Add(this, &UILogsList::UpdateFilter);
  _scrollToEnd->Clicked.Add(this, &UILogsList::ScrollToBot);
  // Applies the initial state of the toggles, also to records that were logged before the list was
  // created.
  UpdateFilter();
}

void UILogsList::OnEnabled() {
  if (!DebugConsole::Instance) return;
  DebugConsole::Instance->ThemeChanged.Add(this, &UILogsList::UpdateTheme);
  UpdateTheme(DebugConsole::Instance->CurrentTheme());
}

void UILogsList::OnDisabled() {
  if (DebugConsole::Instance) DebugConsole::Instance->ThemeChanged.Remove(this, &UILogsList::UpdateTheme);
  // A drag that is cut off here must not stay set, or OnFrame would neither apply the velocity nor
  // follow new records.
  _drag = false;
}

void UILogsList::UpdateTheme(const UITheme* theme) {
  auto color = [&](std::string_view name) { return theme ? theme->ColorOf(name) : Color::White; };
  _logs->SetColor(color("Log"));
  _warnings->SetColor(color("Warnings"));
  _errors->SetColor(color("Errors"));
}

void UILogsList::UpdateFilter() {
  std::vector<LogKind> types;
  for (auto* toggle : {&_logs, &_warnings, &_errors})
    types.insert(types.end(), (*toggle)->Types().begin(), (*toggle)->Types().end());
  // With all toggles off this passes an empty list, not nullopt, so only the console's own lines
  // can appear.
  Records().Filter(_searchInput->Value(), std::move(types));
  UpdateFilterCounts();
}

void UILogsList::UpdateFilterCounts() {
  for (auto* toggle : {&_logs, &_warnings, &_errors}) {
    int count = 0;
    // Uses AllTypes, so that a toggle shows its count even while it is off.
    for (LogKind type : (*toggle)->AllTypes()) count += Records().GetMessagesCountFor(type);
    (*toggle)->SetCount(count);
  }
}

// Both need at least one row. In a list 300 high, a first Top of -30 gives 30 above, and a last
// Bottom of -320 gives -20 below: 20 units are cut off.
float UILogsList::SpaceAbove() const { return -_rows.front()->Top(); }
float UILogsList::SpaceBelow() const { return _rows.back()->Bottom() + Height(); }

LogRecord* UILogsList::Next(const UILogPresenter& row, int step) const {
  auto& all = Records().FilteredLogs();
  // The index stays right while the row lives, since new records are added at the end and a new
  // filter releases all rows.
  const int index = row.Log().FilteredIndex + step;
  return index >= 0 && index < int(all.size()) ? all[size_t(index)] : nullptr;
}

UILogPresenter& UILogsList::SpawnPresenter(LogRecord& log, bool isFirst) {
  // Rows are cloned only when the pool is empty, so there are no more of them than were once in
  // use together.
  if (_logsPool.empty()) _logsPool.push_back(&Clone(*_template, Place::Under(*_content)));
  UILogPresenter& row = *_logsPool.back();
  _logsPool.pop_back();
  _rows.insert(isFirst ? _rows.begin() : _rows.end(), &row);
  row.Tf().SetSiblingIndex(isFirst ? 0 : int(_content->Children().size()) - 1);
  // Must come before SetActive: a pooled row still points to its former record, which may be
  // destroyed, and OnEnabled reads the record for its colours.
  row.Present(log, Records().SearchString());
  row.Object().SetActive(true);
  // The callers measure the row right away to place it and to see whether more rows fit.
  UiCanvas::RebuildNow(row.Area());
  // The row starts with its top at the upper edge, so callers can place it with a single MoveBy.
  row.Area().SetAnchoredPosition({});
  return row;
}

void UILogsList::Release(size_t row) {
  _rows[row]->Object().SetActive(false);
  _logsPool.push_back(_rows[row]);
  _rows.erase(_rows.begin() + ptrdiff_t(row));
}

void UILogsList::ReleaseAll() {
  while (!_rows.empty()) Release(_rows.size() - 1);
}

void UILogsList::OnFrame() {
  _scrollToEnd->Object().SetActive(!_scrollToEndEnabled);
  if (!_drag) {
    const auto seconds = float(Time::Delta());
    // At 0.135 and a frame of 0.1 seconds the velocity keeps 0.9865 of itself. The clamp stops a
    // very long frame from reversing it.
    _velocity *= 1 - Clamp01(_decelerationRate * seconds);
    MoveRows(_velocity * seconds);
  }
  // The order matters: gaps are closed before rows are judged hidden, rows are released before
  // Fill so that it can reuse them, and SpawnIfNoItems follows SkipFlood, which may have released
  // everything. The scroll bar comes last and shows the result.
  CloseGaps();
  ReleaseHidden();
  Fill();
  SkipFlood();
  SpawnIfNoItems();
  CalculateClampVelocity();
  ShowScrollBar();
}

// Moves rows together, or apart, after a row has changed its height because its stack trace was shown or hidden.
void UILogsList::CloseGaps() {
  for (size_t i = 1; i < _rows.size(); ++i) {
    // If a stack trace moves a row's Bottom from -50 to -120 while the next Top is still -50, the
    // gap is -70 and all rows below go down by 70.
    const float gap = _rows[i - 1]->Bottom() - _rows[i]->Top();
    if (gap > -0.01f && gap <= Tolerated) continue;
    for (size_t below = i; below < _rows.size(); ++below) _rows[below]->MoveBy(gap);
  }
}

void UILogsList::ReleaseHidden() {
  // Runs backwards because Release erases the row and shifts those after it.
  for (size_t i = _rows.size(); i-- > 0;)
    if (_rows[i]->Bottom() >= 0 || _rows[i]->Top() <= -Height()) Release(i);
}

void UILogsList::Fill() {
  while (!_rows.empty() && SpaceBelow() > 0) {
    LogRecord* next = Next(*_rows.back(), 1);
    if (!next) break;
    // Read before the new row is spawned, since that row is then the last one.
    const float below = _rows.back()->Bottom();
    SpawnPresenter(*next, false).MoveBy(below);
  }
  while (!_rows.empty() && SpaceAbove() > 0) {
    LogRecord* previous = Next(*_rows.front(), -1);
    if (!previous) break;
    const float above = _rows.front()->Top();
    UILogPresenter& row = SpawnPresenter(*previous, true);
    // With the old first Top at -30 and a new row 20 high, the new Top is -10 and its Bottom meets
    // the old row at -30.
    row.MoveBy(above + row.Area().Length(Axis::Y));
  }
}

// Fills an empty list, from the record at the scroll bar's position on. If too few records follow it, the newest one is
// at the lower edge; if all records fit in, the oldest one is at the upper edge.
void UILogsList::SpawnIfNoItems() {
  auto& all = Records().FilteredLogs();
  if (!_rows.empty() || all.empty()) return;
  // With 40 records, 0.5 starts at record 20, and 1 gives 40, which is limited to the last index,
  // 39.
  const auto start = size_t(std::lrint(_scrollbar->Value() * float(all.size())));
  SpawnPresenter(*all[std::min(start, all.size() - 1)], false);
  Fill();
  if (SpaceBelow() <= 0) return;
  // The rows go down to the lower edge, which opens space above for older records. What Fill can't
  // use of it is taken back by the last move.
  MoveRows(-SpaceBelow());
  Fill();
  if (SpaceAbove() > 0) MoveRows(SpaceAbove());
}

// Jumps to the end if too many new records wait. While the console was closed, thousands may have been logged, and it
// would take long to scroll past them.
void UILogsList::SkipFlood() {
  if (_drag || _rows.empty() || !_scrollToEndEnabled) return;
  // If the last row shows index 199 of 350 records, 150 are waiting, which is more than 100.
  // ScrollToBot releases the rows, and SpawnIfNoItems fills the list from the end in the same
  // frame.
  const size_t seen = size_t(_rows.back()->Log().FilteredIndex) + 1;
  if (Records().FilteredLogs().size() - seen > MostToScroll) ScrollToBot();
}

void UILogsList::CalculateClampVelocity() {
  if (_drag || _rows.empty()) return;
  const bool isAtStart = !Next(*_rows.front(), -1), isAtEnd = !Next(*_rows.back(), 1);
  const float above = SpaceAbove(), below = SpaceBelow();
  const bool wasOnItsWay = std::exchange(_isOnItsWay, false);
  // Following with a full list: run while newer records wait, then settle at the lower edge. With
  // 20 units cut off, below is -20 and the velocity 200 upwards at an _elasticityVelocity of 10,
  // so it slows down as it gets closer.
  if (_rows.front()->Top() - _rows.back()->Bottom() >= Height() && _scrollToEndEnabled) {
    _isOnItsWay = !isAtEnd;
    _velocity = isAtEnd ? -below * _elasticityVelocity : ToTheEnd;
    if (wasOnItsWay && isAtEnd && below > 0) {  // otherwise it would bounce at each new record
      MoveRows(-below);
      _velocity = 0;
    }
  } else if (isAtStart) {
    // Pulls the first row back to the upper edge. While following, this also holds for a row above
    // the edge, so a list too short to fill the area rests at the top. Otherwise inertia is left
    // alone until space opens.
    if (above > 0 || _scrollToEndEnabled) _velocity = above * _elasticityVelocity;
  } else if (isAtEnd) {
    if (below > 0 || _scrollToEndEnabled) _velocity = -below * _elasticityVelocity;
  } else if (_scrollToEndEnabled) {
    _velocity = ToTheEnd;
  }
}

void UILogsList::MoveRows(float up) {
  if (up == 0) return;
  for (auto* row : _rows) row->MoveBy(up);
}

void UILogsList::ShowScrollBar() {
  // The pointer sets the value during a drag, and writing it here would pull the thumb away from
  // it.
  if (_scrollbar->IsDragging()) return;
  const auto count = float(Records().FilteredLogs().size());
  if (count == 0) {
    _scrollbar->Show(0, 1);
    return;
  }
  const int first = _rows.empty() ? 0 : _rows.front()->Log().FilteredIndex;
  const int span = _rows.empty() ? 0 : _rows.back()->Log().FilteredIndex - first;
  // Rows for records 40 to 60 of 100 give 40 / 80 = 0.5 and a size of 0.2. The span is at least
  // one less than the count, so the divisor can't be 0.
  _scrollbar->Show(float(first) / (count - float(span)), float(span) / count);
}

void UILogsList::OnDragBegin(PointerEvent&) {
  _velocity = 0;
  _drag = true;
}

void UILogsList::OnDrag(PointerEvent& event) { Pull(event.Delta.Y / UiCanvas::Of(Tf())->Root().ScaleFactor()); }

// A turn of one WheelNotch moves the rows by _wheelStep units; a positive one moves them down,
// towards older records.
void UILogsList::OnScroll(PointerEvent& event) { Pull(-event.Scroll.Y * _wheelStep / InputFeel::WheelNotch); }

void UILogsList::Pull(float up) {
  _velocity = 0;
  if (_rows.empty()) return;
  const float beyond = up > 0 ? SpaceBelow() : SpaceAbove(), free = Height() * _elasticity;
  // Beyond the free distance the pull gets harder. In a list 300 high 30 units are free, so with
  // 60 already open a pull of 10 moves only 10 * 0.5 * 30 / 60 = 2.5.
  if (beyond > free) up *= 0.5f * free / beyond;
  MoveRows(up);
  // Taken from the space before this move, so following resumes only when the list is pulled up
  // with space already open below. Any other pull ends it.
  _scrollToEndEnabled = beyond > 0 && up > 0;
  _lastPull = up;
  _lastPullFrame = Time::Frame();
}

// The list keeps moving only if the finger was moving when it was lifted.
void UILogsList::OnDragEnd(PointerEvent&) {
  _drag = false;
  const bool wasMoving = Time::Frame() - _lastPullFrame <= 1;
  // Turns the last step into a speed: 8 units in a frame of 0.016 seconds give 500 units per
  // second.
  if (_inertia && wasMoving && Time::Delta() > 0) _velocity = _lastPull / float(Time::Delta());
}

void UILogsList::ScrollNormalize(float position) {
  // Leaves the position where SpawnIfNoItems will read it. Show raises no event, so the scroll
  // bar's own Changed can call this method.
  _scrollbar->Show(position, _scrollbar->Size());
  _scrollToEndEnabled = false;
  _velocity = 0;
  ReleaseAll();  // OnFrame fills the list from the new position
}

void UILogsList::ScrollToBot() {
  ScrollNormalize(1);
  // Must follow ScrollNormalize, which switches following off.
  _scrollToEndEnabled = true;
}

void UILogsList::AutoScroll(bool disable) {
  if (disable)
    _scrollToEndEnabled = false;
  else
    ScrollToBot();
}

// Visible rows notice the change in their own OnFrame, and CloseGaps then adjusts the rows below
// them.
void UILogsList::Expand(bool expand) { Records().Expand(expand); }

void UILogsList::FilterItems(std::string search, bool excludeInfo, bool excludeWarning, bool excludeError,
                             bool inverseFlags) {
  // The controls are set quietly so that the list is filtered once, at the end, and not after each
  // of them.
  _searchInput->SetValueQuietly(search);
  // Without inverseFlags a set flag turns its toggle off. With it, "-ni" gives true == true for
  // info and false == true for the others, so only info stays on.
  _logs->Toggle().SetOnQuietly(excludeInfo == inverseFlags);
  _warnings->Toggle().SetOnQuietly(excludeWarning == inverseFlags);
  _errors->Toggle().SetOnQuietly(excludeError == inverseFlags);
  UpdateFilter();
}
