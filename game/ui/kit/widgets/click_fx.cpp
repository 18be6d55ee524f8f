#include "game/ui/kit/widgets/click_fx.hpp"

#include "engine/core/start_up.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(ClickFx);
START_UP(ResetStatics, [] { ClickFx::DefaultEffect = nullptr; });

static constexpr double StepSeconds = 0.2;

void ClickFx::Describe(Fields& f) {
  f("slider", _slider);
  f("sfx", _sfx);
  f("fx", _fx);
  f("scaleAnimation", _scaleAnimation);
  f("sfxOnDown", _sfxOnDown);
  f("sfxOnUp", _sfxOnUp);
  f("sfxOnClick", _sfxOnClick);
}

void ClickFx::PlayDefault() { SoundManager::PlaySfx2D(DefaultEffect); }
void ClickFx::PlaySound() const { SoundManager::PlaySfx2D(_sfx ? _sfx : DefaultEffect); }

void ClickFx::OnCreated() {
  _initScale = Content().LocalScale();
  if (_slider) _slider->Changed.Add(this, [this](float) { PlaySound(); });
}

void ClickFx::OnPointerDown(PointerEvent&) {
  if (_sfxOnDown) PlaySound();
  FinishAnimation();
  if (_scaleAnimation) _animation = GoDown().On(Clock::Unscaled);
}

void ClickFx::OnPointerUp(PointerEvent&) {
  if (_sfxOnUp) PlaySound();
  FinishAnimation();
  if (_scaleAnimation) _animation = GoUp().On(Clock::Unscaled);
}

void ClickFx::Click() {
  if (_sfxOnClick) PlaySound();
  if (_isDown || !_scaleAnimation) return;
  FinishAnimation();
  _animation = Sequence(this).Append(GoDown()).Append(GoUp()).On(Clock::Unscaled);
}

void ClickFx::FinishAnimation() {
  _animation.Complete();
  _animation.Kill();
}

Tween ClickFx::GoDown() {
  return Tweens::Scale(Content(), Content().LocalScale() - Vec3::One * *_scaleAnimation, StepSeconds)
      .Ease(Ease::InOutBack)
      .TieTo(this)
      .OnDone(this, [this] { _isDown = true; });
}

Tween ClickFx::GoUp() {
  return Sequence(this)
      .Append(Tweens::PunchScale(Content(), Vec3::One * *_scaleAnimation, StepSeconds).Ease(Ease::OutBounce))
      .Append(Tweens::Scale(Content(), _initScale, StepSeconds).Ease(Ease::OutBounce));
}
