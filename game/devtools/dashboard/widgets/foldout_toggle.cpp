/*
 * Animates the arrow after each change of the toggle, and sets its final angle directly when the
 * object is enabled or disabled.
 */
#include "game/devtools/dashboard/widgets/foldout_toggle.hpp"

REGISTER_TYPE(FoldoutToggle);

void FoldoutToggle::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Self);
  f("graphic", _graphic, Fill::Required);
}

void FoldoutToggle::OnCreated() {
  _toggle->Changed.Add(this, [this](bool) {
    // Two running turns would both set the rotation, so the old one is stopped first.
    _turn.Kill();
    _turn = Tweens::Value(this, 0.f, 1.f, 0.1, [this](float progress) { UpdateState(progress); }).On(Clock::Unscaled);
  });
}

void FoldoutToggle::OnDisabled() {
  _turn.Kill();
  UpdateState(1);
}

void FoldoutToggle::UpdateState(float progress) {
  // Progress 1 is the resting state: 0 degrees when on, 90 when off. A quarter of the way to on,
  // the angle is 67.5.
  const float turned = _toggle->IsOn() ? 1 - progress : progress;
  _graphic->SetLocalRotation(Quat::Euler({0, 0, 90 * turned}));
}
