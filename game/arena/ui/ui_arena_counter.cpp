/*
 * Keeps the run's panel in step with the arena by redrawing from its current values whenever an
 * event arrives, instead of counting by itself. A kill refreshes the score and the wave, then adds
 * a floating "+1" and a bump; a broken record makes the panel glow. ShowChip draws the score, the
 * record and the cloud, and ShowWave the wave's title, count and bar. The bar, the bump and the
 * glow each keep their tween, so that a new event can replace the old animation.
 */
#include "game/arena/ui/ui_arena_counter.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/arena/arena.hpp"
#include "game/arena/ui/arena_text.hpp"
#include "game/arena/ui/ui_arena_board_cloud.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIArenaCounter);

void UIArenaCounter::Describe(Fields& f) {
  f("kills", _kills, Fill::Required);
  f("killsBump", _killsBump, Fill::Required);
  f("record", _record, Fill::Required);
  f("trophy", _trophy, Fill::Required);
  f("group", _group, Fill::Self);
  f("recordGlow", _recordGlow, Fill::Required);
  f("cloud", _cloud, Fill::Required);
  f("trialIcon", _trialIcon, Fill::Required);
  f("wave", _wave, Fill::Required);
  f("waveFill", _waveFill, Fill::Required);
  f("waveCount", _waveCount, Fill::Required);
  f("plusOne", _plusOne, Fill::Required);
  f("text", _text);
  f("gold", _gold);
  f("trial", _trial);
  f("waveFillColor", _waveFillColor);
  f("trialFillColor", _trialFillColor);
  f("fillTime", _fillTime);
  f("bumpScale", _bumpScale);
  f("bump", _bump);
  f("plusOneRise", _plusOneRise);
  f("plusOneTime", _plusOneTime);
  f("glowHold", _glowHold);
  f("glowFade", _glowFade);
}

void UIArenaCounter::OnFirstFrame() {
  _arena = Facade::Arena;
  _arenaRecord = Facade::ArenaRecord;
  _group->SetAlpha(1);
  _recordGlow->SetAlpha(0);
  _plusOne->Object().SetActive(false);
  // ShowWave uses _arena without a check, and relies on nothing being subscribed when it is null.
  if (!_arena || !_arenaRecord) return;

  _arena->WaveStarted.Add(this, [this](Arena&) { ShowWave(false); });
  _arena->EnemyKilled.Add(this, [this](Arena&) { OnEnemyKilled(); });
  _arena->RecordBroken.Add(this, [this](Arena&) { OnRecordBroken(); });
  _arenaRecord->Changed.Add(this, [this](ArenaRecord&) { ShowChip(); });
  // Draws the state as it is now, since the first wave may have started before the subscription.
  ShowChip();
  ShowWave(false);
}

void UIArenaCounter::OnEnemyKilled() {
  ShowChip();
  ShowWave(true);
  PlusOne();
  Bump();
}

void UIArenaCounter::OnRecordBroken() {
  ShowChip();
  Glow();
}

void UIArenaCounter::ShowChip() {
  if (!_arena) return;
  const int score = _arena->Score();
  _kills->SetText(NumberText(score, "n0"));
  // Before the first kill of a player without a record there is no number to show, so a dash
  // stands in.
  if (_arenaRecord->IsFirstRecord() && score == 0)
    _record->SetText(NoRecord);
  else
    _record->SetText(NumberText(_arenaRecord->Shown(score), "n0"));

  const Color color = _arenaRecord->IsBeaten(score) ? _gold : _text;
  _record->Label().SetTint(color);
  _trophy->SetTint(color);
  _cloud->Show(_arenaRecord->CloudFor(score));
}

void UIArenaCounter::ShowWave(bool animate) {
  const bool isTrial = _arena->IsTrialWave();
  const int number = _arena->WaveNumber(), kills = _arena->WaveKills(), total = _arena->WaveTotal();
  _trialIcon->SetActive(isTrial);
  // The title is subscribed again only when the number changes. The initial -1 matches no wave, so
  // the first call sets it.
  if (std::exchange(_shownWave, number) != number)
    _wave->Subscribe(isTrial ? ArenaText("arena-counter-trial") : ArenaText("arena-counter-wave", number));
  for (const auto label : {_wave, _waveCount}) label->Label().SetTint(isTrial ? _trial : _text);
  // Kills above the total are capped: 12 of 10 reads "10/10".
  _waveCount->SetText(fmt::format("{}/{}", std::min(kills, total), total));
  _waveFill->SetTint(isTrial ? _trialFillColor : _waveFillColor);
  // A wave without enemies gives an empty bar instead of a division by 0; 3 kills of 12 fill a
  // quarter.
  ShowFill(total < 1 ? 0 : Clamp01(float(kills) / float(total)), animate);
}

void UIArenaCounter::ShowFill(float fraction, bool animate) {
  UiRect& bar = _waveFill->Area();
  auto fill = [&bar](float share) { bar.SetAnchors(bar.AnchorMin(), {share, 1}); };
  // The old tween would go on moving the anchor. The new one starts from where the bar stands, so
  // quick kills don't make it jump.
  _fillTween.Kill();
  if (animate)
    _fillTween = Tweens::Value(&bar, bar.AnchorMax().X, fraction, _fillTime, fill).On(Clock::Unscaled);
  else
    fill(fraction);
}

// Each kill gets its own copy, so several can float at once while the template stays inactive.
void UIArenaCounter::PlusOne() {
  UILocalizedLabel& copy = Clone(*_plusOne, Place::Under(*_plusOne->Tf().Parent()));
  copy.Object().SetActive(true);
  copy.SetText("+1");

  const Vec2 start = copy.RectTransform().AnchoredPosition();
  const Color color = copy.Label().Tint();
  const Tween rise = Tweens::Value(&copy, start, start + Vec2{0, _plusOneRise}, _plusOneTime,
                                   [&copy](Vec2 at) { copy.RectTransform().SetAnchoredPosition(at); });
  const Tween fade =
      Tweens::Value(&copy, color, color.WithAlpha(0), _plusOneTime, [&copy](Color now) { copy.Label().SetTint(now); });
  // Rise and fade run together, and the copy is destroyed when both are done, because their
  // callbacks refer to it. InQuad keeps it readable at first: halfway through, a quarter of the
  // fade is done.
  Sequence(&copy).Append(rise).Join(fade.Ease(Ease::InQuad)).On(Clock::Unscaled).OnDone(&copy, [&copy] {
    copy.Object().Destroy();
  });
}

void UIArenaCounter::Bump() {
  // Returns to the normal size first, or quick kills would each start from an enlarged scale. The
  // bump then grows for half of _bump and shrinks for the other half.
  _bumpTween.Complete();
  _killsBump->SetLocalScale(Vec3::One);
  _bumpTween = Tweens::Scale(*_killsBump, Vec3::One * _bumpScale, _bump / 2).Yoyo(2).On(Clock::Unscaled);
}

void UIArenaCounter::Glow() {
  _glowTween.Kill();
  // Set directly, because the tween waits for _glowHold before it lowers the alpha. By default the
  // glow is gone after 1.44 + 0.96 = 2.4 seconds.
  _recordGlow->SetAlpha(1);
  _glowTween = Tweens::Value(this, 1.f, 0.f, _glowFade, [this](float alpha) { _recordGlow->SetAlpha(alpha); })
                   .Delay(_glowHold)
                   .On(Clock::Unscaled);
}
