/*
 * Builds and plays one bar. Initialize fills the track with zones of random number and width and
 * stores the difficulty that Play reads, so it has to come first. Play sends the cursor to and
 * fro, and ApplyHit compares the cursor's position with the zones at that moment. Struck zones and
 * misses stay after Stop, because the window sums them over all bars for the grade; only
 * Initialize resets them.
 */
#include "game/ui/windows/items/crafting/window_crafting_bar.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/scene/clone.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/core/random_picks.hpp"
#include "game/ui/kit/small_windows/window_crafting_bar_difficulty.hpp"

REGISTER_TYPE(Window_CraftingBar);

namespace {
constexpr float DimmedAlpha = 0.35f;
constexpr double DimSeconds = 0.25, FlashSeconds = 0.1;

bool LiesIn(const UiRect& zone, Vec3 onScreen) {
  const auto point = zone.ScreenToLocal({onScreen.X, onScreen.Y});
  // A point that can't be converted to the zone's own space counts as outside.
  return point && zone.LocalRect().Contains(*point);
}

void FlashAndPunch(UiRect& mark, Color after) {
  UiGraphic& image = *mark.FindBelow<UiGraphic>();
  auto tintTo = [&](Color color) {
    auto get = [&image] { return image.Tint(); };
    return Tweens::To(&image, get, color, FlashSeconds, [&image](Color tint) { image.SetTint(tint); });
  };
  // Turns white and then takes the final colour, 0.1 seconds each. The unscaled clock keeps this
  // going at the same pace when game time is slowed or paused.
  Sequence(&image).Append(tintTo({1, 1, 1, 1})).Append(tintTo(after)).On(Clock::Unscaled);
  Transform& punched = *mark.Children().front();
  // Finishes a punch that is still running, so that the new one starts from the normal scale and
  // quick strikes don't leave the mark distorted.
  Tweens::CompleteAll(&punched);
  Tweens::PunchScale(punched, Vec3::One * 0.2f, 0.5, 2).On(Clock::Unscaled);
}
}  // namespace

void Window_CraftingBar::Initialize(Ptr<WindowCraftingBarDifficulty> difficulty) {
  _difficulty = difficulty;
  _cursor->SetActive(false);
  const int count = difficulty->HitPointsCount.GetRandomInt();
  while (!_holder->Children().empty()) _holder->Children().back()->Object().DestroyNow();
  // The holder is empty by now, of miss markers as well as zones, since AddToTrack puts both
  // there. The old entries refer to destroyed objects and have to go too.
  _zones.clear();
  _misses = 0;
  for (int i = 0; i < count; ++i) {
    UiRect& zone = AddToTrack(*_zoneTemplate);
    zone.FindBelow<UiGraphic>()->SetTint(_pendingColor);
    zone.SetLength(Axis::X, difficulty->HitPointWidth.GetRandom());
    _zones.push_back({&zone});
  }
}

UiRect& Window_CraftingBar::AddToTrack(const UiRect& model) {
  UiRect& copy = Clone(model, Place::Under(*_holder));
  // The templates are inactive, and so are their copies until this.
  copy.Object().SetActive(true);
  return copy;
}

void Window_CraftingBar::SetActive(bool isActive) {
  _isActive = isActive;
  UiGroup& group = *_canvasGroup;
  // Ends a fade that is still running, so that two don't pull at the same alpha. The new one
  // starts from wherever the old one stopped.
  Tweens::KillAll(&group);
  Tweens::Value(&group, group.Alpha(), isActive ? 1.f : DimmedAlpha, DimSeconds, [&group](float alpha) {
    group.SetAlpha(alpha);
  }).Ease(Ease::InOutQuad);
}

void Window_CraftingBar::Play() {
  _isPlaying = true;
  _cursor->SetActive(true);
  _slider->SetValue(0);
  const float seconds = _difficulty->AnimationTimer.GetRandom();
  // Only one sweep may move the slider. The random duration is that of one way; Yoyo then runs the
  // sweep back and forth until Stop.
  _sweep.Kill();
  _sweep = Tweens::Value(this, 0.f, 1.f, seconds, [this](float share) { _slider->SetValue(share); })
               .Ease(RandomItem(_difficulty->Animations))
               .Yoyo();
}

void Window_CraftingBar::Stop() {
  _isPlaying = false;
  _cursor->SetActive(false);
  _sweep.Kill();
}

Vec3 Window_CraftingBar::CursorPosition() const { return _cursor->Tf().Position(); }

bool Window_CraftingBar::ApplyHit() {
  if (!_isPlaying) return false;
  ShowStrike();
  // Takes the first zone under the cursor, so if two overlap, one strike counts for one of them
  // only.
  const auto zone = std::ranges::find_if(_zones, [&](const Zone& one) { return LiesIn(*one.Area, CursorPosition()); });
  if (zone == _zones.end()) {
    LeaveMissMarker();
    return false;
  }
  FlashAndPunch(*zone->Area, _completedColor);
  // Striking a zone again returns false but isn't a miss: the old flag is already true, and
  // neither count changes.
  return !std::exchange(zone->IsStruck, true);
}

void Window_CraftingBar::ShowStrike() {
  _hitVfx->Tf().SetPosition(CursorPosition());
  // Emits the upper count of each burst directly, without waiting for the effect's own timing.
  for (auto sparks : _hitVfx->FindAllBelow<ParticleSystem>(true))
    for (const ParticleBurst& burst : sparks->Emission.Bursts) sparks->Emit(RoundToInt(burst.Count.Max));

  _jolt.Complete();  // otherwise the last jolt would leave the track displaced
  auto get = [this] { return _holder->AnchoredPosition(); };
  auto set = [this](Vec2 position) { _holder->SetAnchoredPosition(position); };
  _jolt = Tweens::Punch(this, get, Vec2{0, 10}, 0.25, set, 4).On(Clock::Unscaled);
}

void Window_CraftingBar::LeaveMissMarker() {
  ++_misses;
  UiRect& marker = AddToTrack(*_missTemplate);
  marker.SetPosition(CursorPosition());
  // The marker's own tint is read before the flash starts, so it returns to that colour after
  // turning white.
  FlashAndPunch(marker, marker.FindBelow<UiGraphic>()->Tint());
}

void Window_CraftingBar::Describe(Fields& f) {
  f("slider", _slider, Fill::Child);
  f("cursor", _cursor, Fill::Required);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("holder", _holder, Fill::Required);
  f("zone", _zoneTemplate, Fill::Required);
  f("miss", _missTemplate, Fill::Required);
  f("pendingColor", _pendingColor);
  f("completedColor", _completedColor);
  f("hitVfx", _hitVfx, Fill::Required);
}
