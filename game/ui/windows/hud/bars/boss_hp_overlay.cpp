/*
 * Shows and hides the boss banner and keeps its bars in step with the boss's health pools. Show
 * takes the boss's data, lays out the bars, subscribes to the pools and the death, and fades the
 * banner in; the death leads through OnDeath to Hide. The subscriptions live in `_following`, and
 * clearing it cuts the banner off from the boss. Show and Hide share one tween, so the later call
 * replaces the earlier one.
 */
#include "game/ui/windows/hud/bars/boss_hp_overlay.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/hud/bars/ui_health_bar.hpp"

REGISTER_TYPE(BossHpOverlay);
START_UP(ResetStatics, [] { BossHpOverlay::BossKilled.Clear(); });
// Lets the hero's side ask whether a pool already has its bar here. Just the main pool counts,
// compared by identity; the additional ones are not reported.
START_UP(BeforeFirstScene, [] {
  HeroHooks::HasBarElsewhere.Add([](const Health& health) {
    return Facade::BossHpOverlay && Facade::BossHpOverlay->CurrentHealth().Get() == &health;
  });
});

namespace {
constexpr double FadeSeconds = 0.25, KeptSeconds = 3;

void LayLike(UiRect& rect, const UiRect& model) {
  rect.SetPivot(model.Pivot());
  rect.SetAnchors(model.AnchorMin(), model.AnchorMax());
  rect.SetAnchoredPosition(model.AnchoredPosition());
  rect.SetSizeDelta(model.SizeDelta());
}

// A pool that isn't empty always shows a sliver, so that the player doesn't take a living boss for dead.
float ShownShare(const HealthBase& pool) {
  // With 0.5% of its health left, a living boss still shows 2%. A dead one shows 0.
  constexpr float Sliver = 0.02f;
  return pool.IsAlive() ? std::max(pool.NormalizedValue(), Sliver) : 0;
}

Tween Fade(UiGroup& group, float alpha) {
  return Tweens::To(
      &group, [&group] { return group.Alpha(); }, alpha, FadeSeconds, [&group](float shown) { group.SetAlpha(shown); });
}
}  // namespace

void BossHpOverlay::OnCreated() {
  Facade::BossHpOverlay = this;
  _cg->SetAlpha(0);
}

void BossHpOverlay::Show(Ref<IBossOverlayData> boss) {
  // Drops the previous boss's subscriptions before anything else. With no new boss it stops there,
  // and the banner keeps its current look.
  _following.clear();
  if (!boss) return;
  _currentHealth = boss->Health();
  ShowMainBar();
  _following.push_back(boss->Death.Subscribe(this, &BossHpOverlay::OnDeath));
  ShowAdditionalBars(*boss);
  _bossNameLabel->Subscribe(boss->Title());
  _bossSubTitleLabel->Subscribe(boss->SubTitle());

  // Also cancels the clean-up that an earlier Hide has queued, which would otherwise clear the
  // subscriptions just made.
  _showTween.Kill();
  Object().SetActive(true);
  _showTween = Fade(*_cg, 1);
}

void BossHpOverlay::ShowMainBar() {
  _hpBar->Object().SetActive(bool(_currentHealth));
  if (!_currentHealth) return;
  Follow(*_currentHealth, *_hpBar);
  LayLike(*_hpBar->Find<UiRect>(), *_fullBarRect);
}

// Removes the last boss's bars at once, since the loop runs until the holder has no children, then
// clones one for each pool.
void BossHpOverlay::ShowAdditionalBars(const IBossOverlayData& boss) {
  while (!_secondaryHpHolder->Children().empty()) _secondaryHpHolder->Children().back()->Object().DestroyNow();
  // Without a main pool the additional bars move up into the main bar's place.
  LayLike(*_secondaryHpHolder, _currentHealth ? *_additionalBarsRect : *_fullBarRect);
  for (const Ref<Health>& pool : boss.AdditionalHealths()) {
    if (!pool) continue;  // one of several enemies, killed earlier
    UIHealthBar& bar = Clone(*_hpBarPrefab, Place::Under(*_secondaryHpHolder));
    bar.Object().SetActive(true);
    Follow(*pool, bar);
  }
}

void BossHpOverlay::Follow(Health& pool, UIHealthBar& bar) {
  _following.push_back(pool.ValueChanged.Subscribe(&bar, [&bar](const HpChangedEventArgs& change) {
    if (change.Sender) bar.SetValue(ShownShare(*change.Sender));
  }));
  // The event reports later changes, so the current value is set by hand.
  bar.SetValue(ShownShare(pool));
}

void BossHpOverlay::OnDeath() {
  Hide();
  BossKilled.RaiseGuarded();
}

// The bars still follow the health while they fade out.
void BossHpOverlay::Hide() {
  _showTween.Kill();
  Object().SetActive(true);
  // The subscriptions go after the fade and the pause, 0.25 + 3 seconds from now.
  _showTween = Sequence(this).Append(Fade(*_cg, 0)).Pause(KeptSeconds).Call([this] { _following.clear(); });
}

// Still true during the fade-out, until the alpha reaches 0.
bool BossHpOverlay::IsShown() const { return _cg->Alpha() > 0; }

void BossHpOverlay::Describe(Fields& f) {
  f("cg", _cg, Fill::Self);
  f("bossNameLabel", _bossNameLabel, Fill::Required);
  f("bossSubTitleLabel", _bossSubTitleLabel, Fill::Required);
  f("hpBar", _hpBar, Fill::Required);
  f("hpBarPrefab", _hpBarPrefab, Fill::Required);
  f("secondaryHpHolder", _secondaryHpHolder, Fill::Required);
  f("fullBarRect", _fullBarRect, Fill::Required);
  f("additionalBarsRect", _additionalBarsRect, Fill::Required);
}
