/*
 * Draws a charge indicator over the hero's head on the screen. Show() switches the ring on and
 * sets how full it is, Flash() shows it full with a growing, fading overlay, and Hide() ends both.
 * While the ring is active, OnLateFrame() keeps it at the hero's projected position.
 */
#include "game/masteries/moves/swings/charge_ring.hpp"

#include "engine/camera/camera.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(ChargeRing);

void ChargeRing::Show(float fill, float heldFor) {
  if (heldFor < _delay) return;
  _ring->Object().SetActive(true);
  _fill->SetFill(Clamp01(fill));
}

void ChargeRing::Flash() {
  _ring->Object().SetActive(true);
  _fill->SetFill(1);
  // Stops a flash still under way, which would otherwise go on changing the same scale and tint.
  _flashing.Kill();
  _flash->Tf().SetLocalScale(Vec3::One);
  const Tween growth = Tweens::Scale(_flash->Tf(), Vec3::One * _flashScale, _flashDuration);
  const Tween fading = Tweens::Value(this, 1.f, 0.f, _flashDuration, [this](float alpha) { SetFlashAlpha(alpha); });
  _flashing = Sequence(this).Append(growth).Join(fading);
  if (_fullSound.IsSet()) SoundManager::PlaySfx(_fullSound, FindAbove<Player>()->Tf().Position()).Detach();
}

void ChargeRing::Hide() {
  // Killed before the alpha is cleared, so that the tween can't make the flash visible again.
  _flashing.Kill();
  SetFlashAlpha(0);
  _ring->Object().SetActive(false);
}

void ChargeRing::SetFlashAlpha(float alpha) {
  Color tint = _flash->Tint();
  tint.A = alpha;
  _flash->SetTint(tint);
}

void ChargeRing::OnLateFrame() {
  const auto camera = Camera::Main();
  if (!_ring->Object().ActiveSelf() || !camera) return;
  const Vec3 onScreen = camera->ToScreen(FindAbove<Player>()->Tf().Position() + Vec3::Up * _height);
  _ring->SetPosition({onScreen.X, onScreen.Y, 0});
}

void ChargeRing::Describe(Fields& f) {
  f("ring", _ring, Fill::Required);
  f("fill", _fill, Fill::Required);
  f("flash", _flash, Fill::Required);
  f("delay", _delay);
  f("height", _height);
  f("flashScale", _flashScale);
  f("flashDuration", _flashDuration);
  f("fullSound", _fullSound);
}
