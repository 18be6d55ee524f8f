// How the notice of a new week moves. It comes and leaves in two sequences, both on the unscaled clock, so they also
// play while the game is paused.
#include <cmath>
#include <numbers>

#include "engine/text/ui_text.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/text/countdown_text.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/dungeons/week/ui_dungeon_day_tile.hpp"
#include "game/ui/windows/dungeons/week/ui_dungeon_new_week.hpp"

namespace {
constexpr int LastDay = 6;
const Quat EdgeOn = Quat::Euler(90, 0, 0);  // a tile turned like this can't be seen

Tween FadeTo(UiGraphic& what, float alpha, double seconds) {
  // Writes just the alpha. The rest of the tint is read afresh at each step, so a colour that
  // changes during the fade is kept.
  return Tweens::To(
      &what, [&what] { return what.Tint().A; }, alpha, seconds,
      [&what](float now) { what.SetTint(what.Tint().WithAlpha(now)); });
}
Tween FadeTo(UiGroup& what, float alpha, double seconds) {
  return Tweens::To(
      &what, [&what] { return what.Alpha(); }, alpha, seconds, [&what](float now) { what.SetAlpha(now); });
}
Tween PaintTo(UiGraphic& what, Color color, double seconds) {
  return Tweens::To(
      &what, [&what] { return what.Tint(); }, color, seconds, [&what](Color now) { what.SetTint(now); });
}
// Writes one axis and reads the other anew at each step, as MoveYTo does the other way round. So
// both can run on one rect at once: RunToToday moves the marker sideways while it rises and falls.
Tween MoveXTo(UiRect& what, float x, double seconds) {
  return Tweens::To(
      &what, [&what] { return what.AnchoredPosition().X; }, x, seconds,
      [&what](float now) {
        what.SetAnchoredPosition({now, what.AnchoredPosition().Y});
      });
}
Tween MoveYTo(UiRect& what, float y, double seconds) {
  return Tweens::To(
      &what, [&what] { return what.AnchoredPosition().Y; }, y, seconds,
      [&what](float now) {
        what.SetAnchoredPosition({what.AnchoredPosition().X, now});
      });
}
Tween ScaleTo(Transform& what, float scale, double seconds) { return Tweens::Scale(what, Vec3::One * scale, seconds); }

// An easing that swings about its final value, less and less. A greater `amplitude` swings farther; it must be at least
// 1. The period is in seconds.
auto Wobble(double seconds, double amplitude, double period) {
  // The result takes the elapsed share of the tween, 0 to 1, and multiplies it by `seconds` to get
  // back to real time, because the period is given in seconds.
  return [=](float t) {
    constexpr double FullTurn = 2 * std::numbers::pi;
    // The ends are returned exactly. At t = 1 the swing has shrunk to 2^-10, about a thousandth of
    // the amplitude, but it isn't zero.
    if (t <= 0 || t >= 1) return t;
    // Shifts the sine so that the curve starts at 0: at t = 0 the sine is -1/amplitude, and 1 +
    // amplitude * (-1/amplitude) = 0. An amplitude of 1 gives a lead of a quarter period. Below 1,
    // asin has no real result.
    const double lead = period / FullTurn * std::asin(1 / amplitude);
    return float(1 + amplitude * std::exp2(-10 * double(t)) * std::sin((t * seconds - lead) * FullTurn / period));
  };
}
}  // namespace

float UIDungeonNewWeek::TileX(int day) const { return _tiles.at(size_t(day))->Area().AnchoredPosition().X; }

void UIDungeonNewWeek::PlaceMarker(int day) { _marker->SetAnchoredPosition({TileX(day), _markerY}); }

// The offset counts downwards from the timer's resting height, so 0 puts it back in place.
void UIDungeonNewWeek::SetTimerDrop(float offset) {
  UiRect& timer = _timer->RectTransform();
  timer.SetAnchoredPosition({timer.AnchoredPosition().X, _timerY - offset});
}

// The start that both intros share. Times given to At are seconds from the start of the film, and
// the callers go on adding their own steps to the sequence returned here.
Sequence UIDungeonNewWeek::BandIn() {
  Sequence film(this);
  film.On(Clock::Unscaled);
  film.At(0, FadeTo(*_dim, _timing.DimAlpha, _timing.DimFadeIn));
  film.At(0, MoveXTo(*_band, 0, _timing.BandIn).Ease(_timing.BandInEase));
  return film;
}

// Strings the stages together by time: each stage adds its steps from a given second, and
// RunOldWeek and FlipWeek return the second at which the next may begin. The old week runs out,
// the stars roll back, skipped weeks flip past, the new week flips in, and the marker runs to
// today.
Tween UIDungeonNewWeek::NewWeekIntro(const Occasion& occasion) {
  const NewWeekPlan& plan = occasion.Plan;
  Sequence film = BandIn();
  const double ended = RunOldWeek(film, occasion) + _timing.FlipDelay;
  UiText& timer = _timer->Label();
  // Yoyo counts single passes, so 2 means out and back: the timer swells and turns gold, then
  // returns to its own size and colour after twice TimerPunch.
  film.At(ended, ScaleTo(timer.Area(), _timing.TimerPunchScale, _timing.TimerPunch).Yoyo(2));
  film.At(ended, PaintTo(timer, _timing.Gold, _timing.TimerPunch).Yoyo(2));
  RollStars(film, ended + _timing.StarsRollDelay, plan.OldStars, occasion.MaxStars);

  double flips = ended + _timing.TilesFlipDelay;
  // With no skipped weeks the loop does nothing and the new week's flip starts straight after the
  // delay. Otherwise each skipped week starts where the one before it ended.
  for (int skipped = 0; skipped < plan.ExtraFlips(); ++skipped) {
    const Flip flip{plan.ExtraFlipWeekStart(skipped), WeeksAgo(plan.ExtraFlipWeeksAgo(skipped)),
                    _timing.SkippedFlipHalf, _timing.SkippedFlipStagger, false};
    flips = FlipWeek(film, flips, flip);
  }
  // Must come before the next statement, which moves `flips` to the end of the last flip. The
  // title is timed from the start of that flip.
  StampTitle(film, flips, plan.NewWeekStart);
  flips = FlipWeek(film, flips,
                   {plan.NewWeekStart, DungeonUIText::Key("Dungeon New Week This Week"), _timing.NewFlipHalf,
                    _timing.NewFlipStagger, true});
  RunToToday(film, flips + _timing.MarkerDropDelay, plan);
  return film;
}

// Walks the marker from its start day to the last day while the countdown runs to zero, then hides
// it. From day 4 there are two hops: tile 4 is updated as the marker leaves for 5, tile 5 one step
// later as it leaves for 6, and tile 6 at the end. Returns that end, when the marker starts to
// fade.
double UIDungeonNewWeek::RunOldWeek(Sequence& film, const Occasion& occasion) {
  const int start = occasion.Plan.MarkerStartDay, hops = LastDay - start;
  const double begin = _timing.OldRunDelay;
  for (int hop = 0; hop < hops; ++hop) {
    const double at = begin + _timing.OldHopStep * hop;
    film.At(at, Tweens::After(this, 0, [this, day = start + hop] { SetTile(day, false); }));
    // TileX is read now, while the film is being built, not when the hop plays. The tiles must
    // already be laid out.
    film.At(at, MoveXTo(*_marker, TileX(start + hop + 1), _timing.OldHopMove).Ease(_timing.OldHopEase));
  }
  // If the marker starts on the last day there are no hops, but one step's time is still kept, so
  // that the countdown has room to run.
  const double end = begin + _timing.OldHopStep * std::max(hops, 1);
  film.At(end, Tweens::After(this, 0, [this] { SetTile(LastDay, false); }));
  film.At(end, FadeTo(*_markerGroup, 0, _timing.MarkerHide));
  film.At(end, ScaleTo(*_marker, _timing.MarkerHideScale, _timing.MarkerHide));

  const int seconds = occasion.WeekFlippedWhileOpen ? 0 : _timing.CountdownFromSeconds;
  // Spreads the ticks evenly over the run, both ends included. From 3 seconds, 3, 2, 1 and 0
  // appear at the start, one third, two thirds and the end. From 0 there is one tick, and the max
  // avoids dividing by zero.
  for (int passed = 0; passed <= seconds; ++passed) {
    const auto tick = [this, left = seconds - passed] { _clock = CountdownText(TimeSpan(0, 0, left)); };
    film.At(begin + passed * (end - begin) / std::max(seconds, 1), Tweens::After(this, 0, tick));
  }
  return end;
}

void UIDungeonNewWeek::RollStars(Sequence& film, double at, int from, int maxStars) {
  // The tween passes through fractions, so the count is rounded to whole stars on the way down to
  // 0.
  const auto show = [this, maxStars](float stars) { SetStars(int(std::nearbyint(stars)), maxStars); };
  film.At(at, Tweens::Value(this, float(from), 0.f, _timing.StarsRoll, show).Ease(_timing.StarsRollEase));
  film.At(at, Tweens::TurnBy(*_starsIcon, {0, 0, -360}, _timing.StarsRoll).Ease(_timing.StarsSpinEase));
}

// Turns each tile edge-on, swaps its content while it can't be seen, and turns it back, each day a
// stagger later than the one before. With a half of 0.1 and a stagger of 0.05, the last tile
// starts at 0.3 and is done at 0.5; the result adds FlipGap to that.
double UIDungeonNewWeek::FlipWeek(Sequence& film, double at, const Flip& flip) {
  for (int day = 0; day <= LastDay; ++day) {
    UiRect& tile = _tiles.at(size_t(day))->Area();
    const double start = at + day * flip.Stagger, edgeOn = start + flip.Half;
    // `flip` is copied, because this runs long after the caller's object is gone.
    const auto change = [this, day, flip] {
      _tiles[size_t(day)]->ShowDate(flip.WeekStart.AddDays(day));
      SetTile(day, flip.IsNew);
      // The week's label is shared by the tiles, so it changes once, together with the first of
      // them.
      if (day == 0) _week->Subscribe(flip.Label);
    };
    film.At(start, Tweens::TurnLocal(tile, EdgeOn, flip.Half).Ease(Ease::InQuad));
    film.At(edgeOn, Tweens::After(this, 0, change));
    film.At(edgeOn, Tweens::TurnLocal(tile, Quat::Identity, flip.Half).Ease(Ease::OutQuad));
  }
  return at + 2 * flip.Half + LastDay * flip.Stagger + _timing.FlipGap;
}

void UIDungeonNewWeek::StampTitle(Sequence& film, double at, DungeonDate weekStart) {
  // Sets the new texts and their starting poses when the step plays, not when the film is built.
  // Until then the old title and range have to stay on view.
  const auto change = [this, weekStart] {
    _title->Subscribe(DungeonUIText::Key("Dungeon New Week Title"));
    _title->RectTransform().SetLocalScale(Vec3::One * _timing.TitleFromScale);
    _title->Label().SetTint(_title->Label().Tint().WithAlpha(0));
    _range->SetText(DungeonUIText::WeekRange(weekStart));
    _range->Label().SetTint(_range->Label().Tint().WithAlpha(0));
    _range->RectTransform().SetAnchoredPosition(
        {_range->RectTransform().AnchoredPosition().X, _rangeY - _timing.RangeRise});
  };
  const double stamp = at + _timing.TitleDelay;
  film.At(stamp, Tweens::After(this, 0, change));
  film.At(stamp, ScaleTo(_title->RectTransform(), 1, _timing.TitleStamp).Ease(Ease::OutBack, _timing.TitleOvershoot));
  film.At(stamp, FadeTo(_title->Label(), 1, _timing.TitleStamp).Ease(Ease::OutBack, _timing.TitleOvershoot));

  // The range already has its new text but stays invisible until this moment. RangeDelay should
  // not be less than TitleDelay, since `change` hides and lowers the range at the stamp.
  const double rise = at + _timing.RangeDelay;
  film.At(rise, MoveYTo(_range->RectTransform(), _rangeY, _timing.RangeFadeIn).Ease(Ease::OutQuad));
  film.At(rise, FadeTo(_range->Label(), 1, _timing.RangeFadeIn).Ease(Ease::OutQuad));
}

// For a week that was already announced there is nothing to flip: the tiles just turn to face the
// viewer. Their dates and their starting rotation must be set beforehand.
Tween UIDungeonNewWeek::ThisWeekIntro(const NewWeekPlan& plan) {
  Sequence film = BandIn();
  for (int day = 0; day <= LastDay; ++day)
    film.At(_timing.TilesInDelay + _timing.TileInStagger * float(day),
            Tweens::TurnLocal(_tiles.at(size_t(day))->Area(), Quat::Identity, _timing.TileIn).Ease(Ease::OutQuad));
  // The marker waits for the last tile, which starts six staggers after the first and needs TileIn
  // to turn.
  RunToToday(film,
             _timing.TilesInDelay + _timing.TileIn + _timing.TileInStagger * float(LastDay) + _timing.TilesInPause,
             plan);
  return film;
}

void UIDungeonNewWeek::RunToToday(Sequence& film, double at, const NewWeekPlan& plan) {
  // After RunOldWeek the marker has faded out on the last day, so it can jump back to the first
  // tile before it fades in again.
  const auto jump = [this] {
    PlaceMarker(0);
    _marker->SetLocalScale(Vec3::One * _timing.MarkerDropScale);
  };
  film.At(at, Tweens::After(this, 0, jump));
  film.At(at, ScaleTo(*_marker, 1, _timing.MarkerDrop).Ease(Ease::OutCubic));
  film.At(at, FadeTo(*_markerGroup, 1, _timing.MarkerDrop).Ease(Ease::OutCubic));

  at += _timing.MarkerDropPause;
  // With Today = 2, tile 0 is updated as the marker leaves for 1, and tile 1 one step later as it
  // leaves for 2. `at` then stands two steps on, which is when it lands. With Today = 0 there are
  // no hops, and it lands right after the pause.
  for (int day = 1; day <= plan.Today; ++day, at += _timing.NewHopStep) {
    film.At(at, Tweens::After(this, 0, [this, day] { SetTile(day - 1, false); }));
    film.At(at, MoveXTo(*_marker, TileX(day), _timing.NewHopMove).Ease(_timing.NewHopEase));
    film.At(at, MoveYTo(*_marker, _markerY + _timing.NewHopLift, _timing.NewHopArc).Ease(Ease::OutQuad).Yoyo(2));
  }
  LandOnToday(film, at, plan.Today);
  ShowDaysLeft(film, at + _timing.DaysLeftDelay, plan.DaysLeft());
}

void UIDungeonNewWeek::LandOnToday(Sequence& film, double at, int today) {
  // The scale is set in one go and then springs back to 1, slightly past it first, which reads as
  // an impact.
  film.At(at, Tweens::After(this, 0, [this] { _marker->SetLocalScale(Vec3::One * _timing.MarkerLandScale); }));
  film.At(at, ScaleTo(*_marker, 1, _timing.MarkerLand).Ease(Ease::OutBack, _timing.MarkerLandOvershoot));
  film.At(at, FadeTo(_tiles.at(size_t(today))->TodayMark(), 1, _timing.TodayFadeIn));
  // The pulse runs through the days that remain, today included. If today is 4, tiles 4, 5 and 6
  // swell at 0, 1 and 2 staggers.
  for (int day = today; day <= LastDay; ++day)
    film.At(at + _timing.PulseDelay + _timing.PulseStagger * float(day - today),
            ScaleTo(_tiles[size_t(day)]->Area(), _timing.PulseScale, _timing.Pulse).Ease(Ease::OutQuad).Yoyo(2));
}

void UIDungeonNewWeek::ShowDaysLeft(Sequence& film, double at, int daysLeft) {
  const auto change = [this, daysLeft] {
    _timer->Subscribe(DungeonUIText::Key("Dungeon New Week Days Left", daysLeft));
    _timer->Label().SetTint(_timing.Gold.WithAlpha(0));
    _stopwatch->SetLocalRotation(Quat::Euler(0, 0, _timing.StopwatchTilt));
    // The new text can change the layout of the row, so the row is laid out at once and the
    // timer's resting height read from the result. SetTimerDrop works from that height and has to
    // come after.
    UiCanvas::RebuildNow(*_timerRow);
    _timerY = _timer->RectTransform().AnchoredPosition().Y;
    SetTimerDrop(_timing.DaysLeftRise);
    _body->RectTransform().SetAnchoredPosition(
        {_body->RectTransform().AnchoredPosition().X, _bodyY - _timing.BodyRise});
  };
  film.At(at, Tweens::After(this, 0, change));
  const auto drop = [this](float offset) { SetTimerDrop(offset); };
  // Animates the offset instead of the height, because the final height is known only once
  // `change` has run. MoveYTo would need its target now, while the film is being built.
  film.At(at, Tweens::Value(this, _timing.DaysLeftRise, 0.f, _timing.DaysLeftFadeIn, drop).Ease(Ease::OutQuad));
  film.At(at, FadeTo(_timer->Label(), 1, _timing.DaysLeftFadeIn).Ease(Ease::OutQuad));
  film.At(at, Tweens::TurnLocal(*_stopwatch, Quat::Identity, _timing.StopwatchWobble)
                  .Ease(Wobble(_timing.StopwatchWobble, _timing.StopwatchAmplitude, _timing.StopwatchPeriod)));

  const double body = at + _timing.BodyDelay;
  film.At(body, MoveYTo(_body->RectTransform(), _bodyY, _timing.BodyFadeIn).Ease(Ease::OutQuad));
  film.At(body, FadeTo(_body->Label(), 1, _timing.BodyFadeIn).Ease(Ease::OutQuad));

  const double button = at + _timing.ContinueDelay;
  const auto shrink = [this] { _continueRoot->SetLocalScale(Vec3::One * _timing.ContinueFromScale); };
  film.At(button, Tweens::After(this, 0, shrink));
  film.At(button, ScaleTo(*_continueRoot, 1, _timing.ContinuePop).Ease(Ease::OutBack, _timing.ContinueOvershoot));
  film.At(button, FadeTo(*_continueGroup, 1, _timing.ContinuePop).Ease(Ease::OutBack, _timing.ContinueOvershoot));
  // The button starts to work only when it has fully appeared.
  film.At(button + _timing.ContinuePop, Tweens::After(this, 0, [this] { EnableContinue(); }));
}

void UIDungeonNewWeek::Leave() {
  // Brings the running intro to its end first, so that it doesn't go on moving the band and the
  // dim against the film below.
  _sequence.Complete();
  UiEvents* events = UiEvents::Current();
  // Gives up the selection only if it is on this button, which is about to vanish. A selection
  // elsewhere stays.
  if (events && events->Selected() == &_continue->Object()) events->Select(nullptr);

  Sequence film(this);
  film.On(Clock::Unscaled);
  film.At(0, FadeTo(*_dim, 0, _timing.DimFadeOut));
  film.At(0, MoveXTo(*_band, Width(), _timing.BandOut).Ease(_timing.BandOutEase));
  const auto gone = [this] {
    SetShowing(false);
    _band->Object().SetActive(false);
    _dim->SetCatchesHits(false);
  };
  // Waits for the slower of the two exits. The object itself stays active so that the film can go
  // on, but the dim stops catching hits, which frees the window below while its countdown still
  // pulses.
  film.At(std::max(_timing.DimFadeOut, _timing.BandOut), Tweens::After(this, 0, gone));
  PulseWindowCountdown(film);
  // The countdown belongs to the window, so its tint is noted here, before the film plays, and put
  // back with its scale at the end. The dim catches hits again for the next opening.
  film.OnDone(this, [this, color = _windowCountdown ? _windowCountdown->Label().Tint() : Color::White] {
    if (_windowCountdown) {
      _windowCountdown->RectTransform().SetLocalScale(Vec3::One);
      _windowCountdown->Label().SetTint(color);
    }
    _dim->SetCatchesHits(true);
    Object().SetActive(false);
  });
  _sequence = film;
}

void UIDungeonNewWeek::PulseWindowCountdown(Sequence& film) {
  if (!_windowCountdown) return;
  // Each pulse is one pass out and one back: 3 pulses make 6 halves. The number is always even, so
  // the countdown ends as it began.
  const int halves = 2 * _timing.CountdownPulses;
  const double at = _timing.CountdownPulseDelay, half = _timing.CountdownPulse;
  film.At(
      at,
      ScaleTo(_windowCountdown->RectTransform(), _timing.CountdownPulseScale, half).Ease(Ease::InOutQuad).Yoyo(halves));
  film.At(at, PaintTo(_windowCountdown->Label(), _timing.Gold, half).Ease(Ease::InOutQuad).Yoyo(halves));
}
