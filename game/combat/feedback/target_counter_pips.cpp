/*
 * Shows a count as lit and unlit pips on an arc that follows a target. Set stores the clamped
 * numbers, makes missing pips and starts either a flash or the plain display. Position, visibility
 * and layout are left to OnLateFrame, which runs only between Set and Hide, because both switch
 * the component on and off. The flash is a tween that repaints the new pips until ShowCount
 * restores the plain colours.
 */
#include "game/combat/feedback/target_counter_pips.hpp"

#include "engine/camera/camera.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/clone.hpp"
#include "engine/tween/tweens.hpp"

REGISTER_TYPE(TargetCounterPips);

void TargetCounterPips::Describe(Fields& f) {
  f("canvas", _canvas, Fill::Required);
  f("pipTemplate", _pipTemplate, Fill::Required);
  f("pipFill", _pipFill, Fill::Required);
  f("pipGlow", _pipGlow, Fill::Required);
  f("radius", _radius);
  f("minRadius", _minRadius);
  f("arcAngle", _arcAngle);
  f("pipSize", _pipSize);
  f("height", _height);
  f("onColor", _onColor);
  f("offColor", _offColor);
  f("flashColor", _flashColor);
  f("glowColor", _glowColor);
  f("flashDuration", _flashDuration);
}

// With 2 shown and 4 now, the result is 2, so pips 2 and 3 are new. On another target, or if the
// count hasn't grown, 4 gives 3. A count of 0 gives 0.
int TargetCounterPips::NewPipsFrom(bool isSameTarget, int shown, int current) {
  return isSameTarget && shown >= 0 && shown < current ? shown : std::max(0, current - 1);
}

void TargetCounterPips::OnCreated() {
  _pipTemplate->Object().SetActive(false);
  Hide();
}

void TargetCounterPips::Set(Transform& target, int current, int max, bool flash) {
  Set(target, current, max, 0, flash ? max : 0);
}

void TargetCounterPips::Set(Transform& target, int current, int max, int flashFrom, int flashTo) {
  // Makes the next OnLateFrame lay the pips out again, even if the scale is the same as before.
  if (_target.Get() != &target || _max != max) _laidOutScale = 0;
  _target = &target;
  _max = std::max(0, max);
  _current = std::clamp(current, 0, _max);
  _flashFrom = std::clamp(flashFrom, 0, _max);
  // The end is never below the start, so an inverted range becomes empty and nothing flashes.
  _flashTo = std::clamp(flashTo, _flashFrom, _max);
  while (int(_pips.size()) < _max) AddPip();

  SetEnabled(true);
  // A flash still running would go on painting over the new count.
  _flash.Kill();
  if (_flashFrom < _flashTo)
    Flash();
  else
    ShowCount();
}

void TargetCounterPips::Hide() {
  _flash.Kill();
  _target = nullptr;
  _canvas->Object().SetActive(false);
  SetEnabled(false);
}

void TargetCounterPips::AddPip() {
  Transform& pip = Clone(*_pipTemplate, Place::Under(*_pipTemplate->Parent()));
  // Finds the clone's counterpart of a template part by its sibling index. This works only while
  // the parts are direct children of the template.
  auto same = [&](const SpriteRenderer& part) {
    return pip.Children()[size_t(part.Tf().SiblingIndex())]->Find<SpriteRenderer>();
  };
  _pips.push_back({&pip, same(*_pipFill), same(*_pipGlow)});
}

void TargetCounterPips::ShowCount() {
  for (int i = 0; i < int(_pips.size()); ++i) {
    const Pip& pip = _pips[size_t(i)];
    // Pips beyond the maximum are only hidden, so that a later, larger maximum can use them again.
    pip.Place->Object().SetActive(i < _max);
    pip.Fill->Tint = CountColorOf(i);
    pip.Glow->SetEnabled(false);
  }
}

void TargetCounterPips::Flash() {
  // Also turns off the glows that a killed flash has left on.
  ShowCount();
  for (int i = _flashFrom; i < _flashTo; ++i) _pips[size_t(i)].Glow->SetEnabled(true);
  PaintFlash(1);
  // Strength falls slowly at first: halfway through it is still 1 - 0.5³ = 0.875.
  _flash = Tweens::Value(this, 1.f, 0.f, _flashDuration, [this](float strength) { PaintFlash(strength); })
               .Ease(Ease::InCubic)
               .OnDone(this, &TargetCounterPips::ShowCount);
}

void TargetCounterPips::PaintFlash(float strength) {
  for (int i = _flashFrom; i < _flashTo; ++i) {
    const Pip& pip = _pips[size_t(i)];
    pip.Fill->Tint = Lerp(CountColorOf(i), _flashColor, strength);
    pip.Glow->Tint = _glowColor.WithAlpha(_glowColor.A * strength);
  }
}

void TargetCounterPips::OnLateFrame() {
  if (!_target) {
    Hide();
    return;
  }
  // Only the canvas is switched off with the target. This component keeps running and can show the
  // pips again.
  _canvas->Object().SetActive(_target->Object().ActiveInTree());
  FaceCamera();
  Tf().SetPosition(_target->Position() + Vec3::Up * _height);
  if (const float scale = _target->Scale().X; scale != _laidOutScale) LayOut(scale);
}

void TargetCounterPips::FaceCamera() {
  const Ref<Camera> camera = Camera::Main();
  const Vec3 forward = camera ? Flat(camera->Tf().Forward()) : Vec3::Forward;
  // A camera that looks straight down has no flat direction, so the last rotation is kept.
  if (LengthSquared(forward) > 0.0001f) Tf().SetRotation(Quat::Look(forward));
}

// Places the pips on an arc below the middle of the canvas. The template turns the canvas upside down, so the player
// sees them above it. A single pip is at the left end of the arc.
void TargetCounterPips::LayOut(float scale) {
  _laidOutScale = scale;
  // Three pips on 90 degrees are 45 apart, at -45, 0 and 45.
  const float step = _max >= 2 ? _arcAngle / float(_max - 1) : 0;
  const float radius = std::max(_minRadius, _radius * scale);
  // Scales the sprite to a width of `_pipSize`: a sprite 0.5 wide gets 0.22 / 0.5 = 0.44. The
  // lower bound prevents a division by zero.
  const float size = _pipSize / std::max(_pipFill->LocalBounds().Size().X, 1e-3f);
  for (int i = 0; i < _max; ++i) {
    const float angle = ToRadians(step * float(i) - _arcAngle / 2);
    Transform& place = *_pips[size_t(i)].Place;
    place.SetLocalPosition({radius * std::sin(angle), -radius * std::cos(angle), 0});
    place.SetLocalScale(Vec3::One * size);
  }
}
