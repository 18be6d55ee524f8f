/*
 * Takes the notice from the wait for the window to the press of "Continue". ShowAsync disables the
 * controls below, waits, scales the content with Fit, resets it with Prepare, fills it for the
 * occasion and starts the matching animation in _sequence. Prepare has to run before
 * PrepareNewWeek or PrepareThisWeek, because it would undo the turned tiles and other starting
 * values that they set. The button's handler completes _continued, on which ShowAsync waits before
 * it calls Leave.
 */
#include "game/ui/windows/dungeons/week/ui_dungeon_new_week.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/text/countdown_text.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/dungeons/week/ui_dungeon_day_tile.hpp"

REGISTER_TYPE(UIDungeonNewWeek);

void UIDungeonNewWeek::Describe(Fields& f) {
  f("dim", _dim, Fill::Required);
  f("band", _band, Fill::Required);
  f("content", _content, Fill::Required);
  f("title", _title, Fill::Required);
  f("range", _range, Fill::Required);
  f("body", _body, Fill::Required);
  f("week", _week, Fill::Required);
  f("stars", _stars, Fill::Required);
  f("starsRow", _starsRow, Fill::Required);
  f("starsIcon", _starsIcon, Fill::Required);
  f("tiles", _tiles);
  f("marker", _marker, Fill::Required);
  f("markerGroup", _markerGroup, Fill::Required);
  f("timerRow", _timerRow, Fill::Required);
  f("stopwatch", _stopwatch, Fill::Required);
  f("timer", _timer, Fill::Required);
  f("continueRoot", _continueRoot, Fill::Required);
  f("continueGroup", _continueGroup, Fill::Required);
  f("continue", _continue, Fill::Required);
  f("windowCountdown", _windowCountdown);
  f("covered", _covered);
  f("timing", _timing);
}

void UIDungeonNewWeek::OnCreated() {
  _continue->Clicked.Add(this, [this] {
    // Empty until the first showing has finished its waits, so an earlier press does nothing.
    if (_continued) _continued->TrySet();
  });
  // Read once, before a showing can move these parts. Prepare uses _rangeY to put the range back
  // in its place.
  _rangeY = _range->RectTransform().AnchoredPosition().Y;
  _bodyY = _body->RectTransform().AnchoredPosition().Y;
  _markerY = _marker->AnchoredPosition().Y;
}

void UIDungeonNewWeek::OnResized() {
  // A hidden notice can be left as it is, since ShowAsync calls Fit before it fills the band.
  if (_isShowing) Fit();
}

Task<bool> UIDungeonNewWeek::ShowAsync(Occasion occasion, Callback<bool()> windowOpened) {
  // Ends what an earlier showing still has running. This comes before SetShowing(true), so that
  // the end of the old sequence can't undo the new state.
  _sequence.Complete();
  SetShowing(true);
  Object().SetActive(true);
  _dim->SetTint(Color::Clear);
  // The dim is still transparent but already catches hits, so that presses don't reach what lies
  // below during the waits.
  _dim->SetCatchesHits(true);
  _band->Object().SetActive(false);
  if (UiEvents* events = UiEvents::Current()) events->Select(nullptr);

  // If either wait fails, the method returns without touching the notice again.
  if (!co_await Wait::Until(this, [windowOpened] { return windowOpened(); }).Quiet()) co_return false;
  const float delay = occasion.WeekFlippedWhileOpen ? _timing.DelayAfterMidnight : _timing.DelayAfterWindowOpened;
  if (!co_await Wait::Seconds(delay, this, Clock::Unscaled).Quiet()) co_return false;

  // Each showing needs its own source, because a completed one would let the wait below pass at
  // once.
  _continued.emplace(this);
  _band->Object().SetActive(true);
  Fit();
  Prepare();
  if (occasion.Kind == WeekNoticeKind::ThisWeek) {
    PrepareThisWeek(occasion);
    _sequence = ThisWeekIntro(occasion.Plan);
  } else {
    PrepareNewWeek(occasion);
    _sequence = NewWeekIntro(occasion);
  }
  const Task<> continued = _continued->Task();
  if (!co_await continued.Quiet()) co_return false;
  // Turned off before the band leaves, so "Continue" can't be pressed on its way out. The caller
  // gets true without waiting for Leave, so IsShowing may still be true then.
  SetContinue(false);
  Leave();
  co_return true;
}

// After the notice, the focus returns to where it was before, and not to the control nearest to "Continue".
void UIDungeonNewWeek::SetShowing(bool showing) {
  const auto window = Object().FindAbove<WindowBase>(true);  // true: it may still be inactive
  // Saved only at the start, because EnableContinue later offers the focus to "Continue".
  if (window && showing) _focusBefore = window->Focus;
  _isShowing = showing;
  if (_covered) _covered->SetInteractable(!showing);
  if (window && !showing) WindowFocus::Offer(_focusBefore.Get());
}

float UIDungeonNewWeek::Width() const { return static_cast<UiRect&>(Tf()).Size().X; }

void UIDungeonNewWeek::Fit() {
  const Vec2 room = static_cast<UiRect&>(Tf()).Size() / _timing.DesignSize;
  // The tighter direction decides, and the notice never grows. With the default design size of
  // 2400 by 1080, an area of 1200 by 1080 gives 0.5 and 1, so the scale is 0.5 and the band is 230
  // high. An area of 4800 by 2160 keeps the scale 1.
  const float scale = std::min({1.f, room.X, room.Y});
  _content->SetLocalScale({scale, scale, 1});
  _band->SetLength(Axis::Y, _timing.BandHeight * scale);
}

// What it shows

static void SetAlpha(const UILocalizedLabel& label, float alpha) {
  label.Label().SetTint(label.Label().Tint().WithAlpha(alpha));
}
static void SetY(UiRect& what, float y) { what.SetAnchoredPosition({what.AnchoredPosition().X, y}); }

// Undoes what an earlier showing may have left behind, so the notice can be shown repeatedly. The
// body, the captions for today and "Continue" start invisible, and the band starts one full width
// to the left.
void UIDungeonNewWeek::Prepare() {
  _title->RectTransform().SetLocalScale(Vec3::One);
  SetAlpha(*_title, 1);
  SetAlpha(*_range, 1);
  SetY(_range->RectTransform(), _rangeY);
  SetAlpha(*_body, 0);
  _starsIcon->SetLocalRotation(Quat::Identity);
  for (auto& tile : _tiles) {
    tile->Area().SetLocalScale(Vec3::One);
    tile->Area().SetLocalRotation(Quat::Identity);
    tile->TodayMark().SetTint(tile->TodayMark().Tint().WithAlpha(0));
  }
  _marker->SetLocalScale(Vec3::One);
  _timer->Label().SetTint(_timing.TimerColor);
  _timer->RectTransform().SetLocalScale(Vec3::One);
  _stopwatch->SetLocalRotation(Quat::Identity);
  _continueGroup->SetAlpha(0);
  SetContinue(false);
  _continueRoot->SetLocalScale(Vec3::One);
  _band->SetAnchoredPosition({-Width(), _band->AnchoredPosition().Y});
}

LocString UIDungeonNewWeek::WeeksAgo(int weeks) {
  // With 3 missed weeks the text names the number; 1 or less gives "last week".
  return weeks > 1 ? DungeonUIText::Key("Dungeon New Week Weeks Ago", weeks)
                   : DungeonUIText::Key("Dungeon New Week Last Week");
}

void UIDungeonNewWeek::PrepareNewWeek(const Occasion& occasion) {
  const NewWeekPlan& plan = occasion.Plan;
  _title->Subscribe(DungeonUIText::Key("Dungeon New Week Ending"));
  _range->SetText(DungeonUIText::WeekRange(plan.OldWeekStart));
  _body->Subscribe(DungeonUIText::Key("Dungeon New Week Body"));
  _week->Subscribe(WeeksAgo(plan.WeeksMissed));
  _starsRow->SetActive(true);
  SetStars(plan.OldStars, occasion.MaxStars);
  SetTiles(plan.OldWeekStart, plan.MarkerStartDay);
  PlaceMarker(plan.MarkerStartDay);
  _markerGroup->SetAlpha(1);
  // If the week changed while the window was open, the time is already up and the clock starts at
  // 0. Otherwise it starts at CountdownFromSeconds, 3 by default.
  _clock = CountdownText(TimeSpan(0, 0, occasion.WeekFlippedWhileOpen ? 0 : _timing.CountdownFromSeconds));
  _timer->Subscribe(DungeonUIText::Key("Dungeon New Dungeon In", _clock));
}

void UIDungeonNewWeek::PrepareThisWeek(const Occasion& occasion) {
  _title->Subscribe(DungeonUIText::Key("Dungeon This Week Title"));
  _range->SetText(DungeonUIText::WeekRange(occasion.Plan.NewWeekStart));
  _body->Subscribe(DungeonUIText::Key("Dungeon This Week Body"));
  _week->Subscribe(DungeonUIText::Key("Dungeon New Week This Week"));
  _starsRow->SetActive(false);
  SetTiles(occasion.Plan.NewWeekStart, 0);
  // Turned by 90 degrees, the tiles stand edge-on and can't be seen until they are turned back.
  for (auto& tile : _tiles) tile->Area().SetLocalRotation(Quat::Euler(90, 0, 0));
  PlaceMarker(0);
  _markerGroup->SetAlpha(0);
  _timer->Subscribe(DungeonUIText::NewDungeonIn(occasion.UntilReset));
}

void UIDungeonNewWeek::SetStars(int stars, int maxStars) { _stars->SetText(fmt::format("{}/{}", stars, maxStars)); }

void UIDungeonNewWeek::SetTile(int index, bool open) {
  _tiles.at(size_t(index))->SetOpen(open, _timing.PassedTextAlpha);
}

// Numbers the tiles from the week's first day and marks those before firstOpen as passed: with 2,
// days 0 and 1 are dimmed and the rest are open. With 0, the whole week is open.
void UIDungeonNewWeek::SetTiles(DungeonDate weekStart, int firstOpen) {
  for (int day = 0; day < int(_tiles.size()); ++day) {
    _tiles[size_t(day)]->ShowDate(weekStart.AddDays(day));
    SetTile(day, day >= firstOpen);
  }
}

void UIDungeonNewWeek::SetContinue(bool canContinue) {
  _continueGroup->SetInteractable(canContinue);
  _continueGroup->SetBlocksHits(canContinue);
}

// Offers the focus only after the button has become usable.
void UIDungeonNewWeek::EnableContinue() {
  SetContinue(true);
  WindowFocus::Offer(&_continue->Object());
}
