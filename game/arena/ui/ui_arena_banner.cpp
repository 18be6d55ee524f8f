/*
 * Plays the arena's notices one after another: a sliding strip for waves and records, a fading
 * band for trials. The arena's events put notices into a queue, and Play takes them out until it
 * is empty, so banners don't overlap. The movements and fades run through one shared tween, which
 * Hide can stop. A change of the record rewrites the note of a cleared wave that is still up. The
 * end of a run empties the queue and silences the component for good, as nothing here resets
 * _ended.
 */
#include "game/arena/ui/ui_arena_banner.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/arena/arena.hpp"
#include "game/arena/ui/arena_text.hpp"
#include "game/arena/ui/ui_arena_board_cloud.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIArenaBanner);

namespace {
void SetShown(UiGroup& group, bool isShown) {
  group.SetAlpha(0);
  group.Object().SetActive(isShown);
}

// Starts from the alpha that the group has now. The callback holds a plain reference, so the group
// must outlive the tween.
Tween FadeTo(UiGroup& group, float alpha, float seconds) {
  return Tweens::Value(&group, group.Alpha(), alpha, seconds, [&group](float now) { group.SetAlpha(now); });
}
}  // namespace

void UIArenaBanner::Describe(Fields& f) {
  f("recordStrip", _recordStrip, Fill::Required);
  f("recordGroup", _recordGroup, Fill::Required);
  f("recordNote", _recordNote, Fill::Required);
  f("waveStrip", _waveStrip, Fill::Required);
  f("waveGroup", _waveGroup, Fill::Required);
  f("clearedIcon", _clearedIcon, Fill::Required);
  f("waveTitle", _waveTitle, Fill::Required);
  f("waveNote", _waveNote, Fill::Required);
  f("waveCloud", _waveCloud, Fill::Required);
  f("band", _band, Fill::Required);
  f("bandTitle", _bandTitle, Fill::Required);
  f("bandNote", _bandNote, Fill::Required);
  f("noteColor", _noteColor);
  f("trialColor", _trialColor);
  f("stripSlideFrom", _stripSlideFrom);
  f("stripIn", _stripIn);
  f("stripOut", _stripOut);
  f("recordHold", _recordHold);
  f("clearedHold", _clearedHold);
  f("waveHold", _waveHold);
  f("bandFade", _bandFade);
  f("trialHold", _trialHold);
  f("gap", _gap);
}

void UIArenaBanner::OnFirstFrame() {
  // The resting places must be read before the first Slide, which moves a strip to its starting
  // offset.
  _recordX = _recordStrip->AnchoredPosition().X;
  _waveX = _waveStrip->AnchoredPosition().X;
  Hide();
  const Ref<Arena> arena = Facade::Arena;
  _record = Facade::ArenaRecord;
  // Nothing is enqueued without both of these, so the methods below use _record without a check.
  if (!arena || !_record) return;

  arena->WaveStarted.Add(this, [this](Arena& at) { Enqueue(ArenaNotice::Start(at)); });
  arena->WaveCleared.Add(this, [this](Arena& at) { Enqueue(ArenaNotice::Cleared(at, *_record)); });
  arena->RecordBroken.Add(this, [this](Arena&) { Enqueue(ArenaNotice::Record()); });
  _record->Changed.Add(this, [this](ArenaRecord&) { OnRecordChanged(); });
  Arena::RunEnded.Add(this, [this](Arena&) { OnRunEnded(); });

  // The first wave has begun before this frame.
  if (arena->IsRunning() && arena->WaveNumber() >= 1 && arena->WaveKills() == 0) Enqueue(ArenaNotice::Start(*arena));
}

// A score may reach the leaderboard while its notice is still up, so the note is worked out again
// from the kept copy.
void UIArenaBanner::OnRecordChanged() {
  if (_waveStrip->Object().ActiveSelf() && _shown.Kind == ArenaNotice::Type::Cleared) ShowNote(_shown);
}

void UIArenaBanner::OnRunEnded() {
  _ended = true;
  _queue.Clear();
  Hide();
}

void UIArenaBanner::Enqueue(const ArenaNotice& notice) {
  if (_ended) return;
  _queue.Add(notice);
  // A running Play finds the new notice by itself, even during the gap; a second one would show
  // two banners at once.
  if (!_playing) Play().Detach();
}

Task<> UIArenaBanner::Play() {
  _playing = true;
  // Runs on every way out of the coroutine. If the flag stayed true, Enqueue would not start Play
  // again.
  Finally idle{[&] { _playing = false; }};
  while (const auto notice = _queue.TryTake()) {
    co_await Show(*notice);
    if (_ended) co_return;
    co_await Wait::Seconds(_gap, this, Clock::Unscaled);
  }
}

// Not a coroutine itself: it sets the texts and hands the animation's task to Play, which awaits
// it.
Task<> UIArenaBanner::Show(ArenaNotice notice) {
  using enum ArenaNotice::Type;
  if (notice.Kind == Trial) {
    _bandTitle->Subscribe(ArenaText("arena-counter-trial-start", notice.Number));
    _bandNote->Subscribe(ArenaText("arena-counter-enemies", notice.Total));
    return FadeBand();
  }
  if (notice.Kind == Record) {
    _recordNote->Subscribe(_record->HasBoard() ? ArenaText("arena-counter-new-record-board")
                                               : ArenaText("arena-counter-new-record-local"));
    return Slide(_recordStrip, _recordGroup, _recordX, _recordHold);
  }
  ShowWave(notice);
  return Slide(_waveStrip, _waveGroup, _waveX, notice.Kind == Cleared ? _clearedHold : _waveHold);
}

void UIArenaBanner::ShowWave(const ArenaNotice& notice) {
  _shown = notice;
  const bool isCleared = notice.Kind == ArenaNotice::Type::Cleared;
  _clearedIcon->SetActive(isCleared);
  _waveTitle->Subscribe(!isCleared       ? ArenaText("arena-counter-wave", notice.Number)
                        : notice.IsTrial ? ArenaText("arena-counter-trial-cleared")
                                         : ArenaText("arena-counter-wave-cleared", notice.Number));
  ShowNote(notice);
}

void UIArenaBanner::ShowNote(const ArenaNotice& notice) {
  using Cloud = ArenaRecord::Cloud;
  auto show = [&](const LocString& text, Color color, Cloud cloud = Cloud::None) {
    _waveNote->Subscribe(text);
    _waveNote->Label().SetTint(color);
    _waveCloud->Show(cloud);
  };
  // The first match wins, so a coming trial hides the leaderboard's state. For a sent score of 40,
  // a board score of 40 gives the sent note; if the board still has 30, ScoreNote takes over.
  if (notice.Kind != ArenaNotice::Type::Cleared)
    show(ArenaText("arena-counter-strip-enemies", notice.Total), _noteColor);
  else if (notice.NextIsTrial)
    show(ArenaText("arena-counter-next-trial"), _trialColor);
  else if (notice.WillSend && _record->IsSending())
    show(ArenaText("arena-counter-board-sending", _record->SendingScore()), _noteColor, Cloud::Sending);
  else if (notice.WillSend && _record->BoardScore() >= notice.Score)
    show(ArenaText("arena-counter-strip-board-sent", _record->BoardScore()), _noteColor, Cloud::Sent);
  else
    show(ScoreNote(notice), _noteColor);
}

LocString UIArenaBanner::ScoreNote(const ArenaNotice& notice) const {
  if (!notice.WillSend) {
    // Equalling the record doesn't break it, hence the extra 1: with a record of 40 and a score of
    // 35, the note says 6.
    if (notice.RecordBefore > 0 && notice.RecordBefore >= notice.Score)
      return ArenaText("arena-counter-to-record", notice.RecordBefore - notice.Score + int64_t(1));
    if (_record->HasBoard()) return ArenaText("arena-counter-kills", notice.Score);
  }
  return ArenaText("arena-counter-record-saved", _record->Shown(notice.Score));
}

// With the defaults, a new wave slides in for 0.3 seconds, holds for 1.5 and fades for 0.25, so it
// takes about 2.05 seconds before the gap.
Task<> UIArenaBanner::Slide(Ref<UiRect> strip, Ref<UiGroup> group, float x, float hold) {
  auto place = [strip](float at) { strip->SetAnchoredPosition({at, strip->AnchoredPosition().Y}); };
  place(x + _stripSlideFrom);
  SetShown(*group, true);
  const Tween slide = Tweens::Value(strip.Get(), x + _stripSlideFrom, x, _stripIn, place);
  co_await Await(Sequence(strip.Get()).Append(slide).Join(FadeTo(*group, 1, _stripOut)));
  co_await HoldAndFadeOut(group, hold, _stripOut);
}

Task<> UIArenaBanner::FadeBand() {
  SetShown(*_band, true);
  co_await Await(FadeTo(*_band, 1, _bandFade));
  co_await HoldAndFadeOut(_band, _trialHold, _bandFade);
}

Task<> UIArenaBanner::HoldAndFadeOut(Ref<UiGroup> group, float hold, float fade) {
  co_await Wait::Seconds(hold, this, Clock::Unscaled);
  // If the run ended during the hold, Hide has already cleared the banner.
  if (_ended) co_return;
  co_await Await(FadeTo(*group, 0, fade));
  if (group) group->Object().SetActive(false);
}

Task<> UIArenaBanner::Await(Tween tween) {
  // Kept so that Hide can stop it. One field is enough, because Play awaits each banner before the
  // next.
  _tween = tween.On(Clock::Unscaled);
  return _tween.Done(this);
}

void UIArenaBanner::Hide() {
  // Comes first, or a running fade could raise the alpha again after it is set to 0.
  _tween.Kill();
  for (const auto group : {_recordGroup, _waveGroup, _band}) SetShown(*group, false);
}
