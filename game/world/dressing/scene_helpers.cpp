/*
 * Gives scenery simple behaviour through separate components that share no state. Some act once
 * when they start or are enabled, others write their value in every frame.
 */
#include "game/world/dressing/scene_helpers.hpp"

#include "engine/animation/animator.hpp"
#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/renderer.hpp"

REGISTER_TYPE(EnableRandomChild);
REGISTER_TYPE(HideRendererOnEnable);
REGISTER_TYPE(IgnoreCollisionWith);
REGISTER_TYPE(AnimatorFloatSetter);
REGISTER_TYPE(Rotator);

void EnableRandomChild::OnFirstFrame() {
  const int count = int(Tf().Children().size());
  const int shown = Random::Int(0, count);
  for (int i = 0; i < count; ++i) Tf().Children()[size_t(i)]->Object().SetActive(i == shown);
}

void HideRendererOnEnable::OnEnabled() {
  // The renderer is destroyed, not switched off, so disabling the component doesn't bring it back.
  if (auto renderer = Find<Renderer>()) renderer->Destroy();
}

void IgnoreCollisionWith::OnEnabled() {
  // Pairs each own collider with each other one, so 2 and 3 colliders make 6 pairs; empty entries
  // are skipped.
  for (auto own : _self)
    for (auto other : _other)
      if (own && other) Physics::IgnorePair(*own, *other);
}

void IgnoreCollisionWith::Describe(Fields& f) {
  f("self", _self);
  f("other", _other);
}

void AnimatorFloatSetter::OnFrame() { _animator->SetFloat(_name, _value); }

void AnimatorFloatSetter::Describe(Fields& f) {
  f("animator", _animator, Fill::Child);
  f("name", _name);
  f("value", _value);
}

void Rotator::OnFrame() {
  // Scaled by the frame time: 90 degrees per second over 0.02 seconds turns 1.8 degrees.
  const Quat turn = Quat::Euler(_degreesPerSecond * (Scale * float(Time::Delta())));
  // Normalizing keeps rounding errors from building up over many frames.
  Tf().SetLocalRotation(Normalized(Tf().LocalRotation() * turn));
}
