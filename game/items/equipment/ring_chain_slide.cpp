/*
 * Simulates an angle and a speed for each chain and turns them into a pose. OnCreated must come
 * first, because it records the rest pose that PointOnRing and Place turn about the axis. Each
 * late frame slides a chain, places it, and then keeps the object's matrix, from which the next
 * frame derives its velocity.
 */
#include "game/items/equipment/ring_chain_slide.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/project_settings.hpp"

REGISTER_TYPE(RingChainSlide);

void RingChainSlide::Chain::Describe(Fields& f) {
  f("root", Root, Fill::Required);
  f("minAngle", MinAngle);
  f("maxAngle", MaxAngle);
}

void RingChainSlide::Describe(Fields& f) {
  f("ringCenter", _ringCenter);
  f("ringAxis", _ringAxis);
  f("chains", _chains);
  f("damping", _damping);
  f("swingInfluence", _swingInfluence);
  f("maxSwingAcceleration", _maxSwingAcceleration);
}

void RingChainSlide::Validate(Checker& check) const {
  for (const Chain& chain : _chains)
    check.Expect(chain.MinAngle <= chain.MaxAngle, "has a chain whose least angle is above its greatest");
}

void RingChainSlide::OnCreated() {
  for (Chain& chain : _chains) {
    chain.RestOffset = Tf().ToLocal(chain.Root->Position()) - _ringCenter;
    chain.RestRotation = Inverse(Tf().Rotation()) * chain.Root->Rotation();
    chain.RestAngle = SignedAngle(Bottom(), ProjectOnPlane(chain.RestOffset, Axis()), Axis());
  }
}

void RingChainSlide::OnEnabled() {
  // Forgets the matrix from before the pause, or a move made while disabled would count as the
  // velocity of a single frame.
  _trackedFrames = 0;
  for (Chain& chain : _chains) {
    // The rest pose may lie outside the stops: at rest 30 with stops at -20 and 20, the chain
    // starts at 20.
    chain.Angle = std::clamp(chain.RestAngle, chain.MinAngle, chain.MaxAngle);
    chain.Speed = 0;
  }
}

void RingChainSlide::OnDisabled() {
  for (const Chain& chain : _chains) Place(chain, chain.RestAngle);
}

void RingChainSlide::OnLateFrame() {
  const Mat4 toWorld = Tf().ToWorldMatrix();
  const auto seconds = float(Time::Delta());
  for (Chain& chain : _chains) {
    // Slide divides by the time step, so it is skipped while time stands still.
    if (seconds > 0) Slide(chain, toWorld, seconds);
    Place(chain, chain.Angle);
  }
  _previousMatrix = toWorld;
  _trackedFrames = std::min(_trackedFrames + 1, 2);
}

Vec3 RingChainSlide::PointOnRing(const Chain& chain, float angle) const {
  return _ringCenter + TurnTo(chain, angle) * chain.RestOffset;
}

void RingChainSlide::Place(const Chain& chain, float angle) const {
  if (!chain.Root) return;
  chain.Root->SetPose(Tf().ToWorld(PointOnRing(chain, angle)),
                      Tf().Rotation() * TurnTo(chain, angle) * chain.RestRotation);
}

void RingChainSlide::Slide(Chain& chain, const Mat4& toWorld, float seconds) const {
  const Vec3 point = PointOnRing(chain, chain.Angle);
  Vec3 velocity, acceleration;
  // Both matrices get the same local point, so this is the motion of the object alone, without the
  // chain's own sliding.
  if (_trackedFrames >= 1) velocity = (toWorld.Point(point) - _previousMatrix.Point(point)) / seconds;
  if (_trackedFrames >= 2)
    acceleration = ClampLength((velocity - chain.PointVelocity) / seconds, _maxSwingAcceleration);
  chain.PointVelocity = velocity;

  const Vec3 arm = ProjectOnPlane(point - _ringCenter, Axis());
  const float radius = Length(toWorld.Direction(arm));
  if (radius < 1e-5f) return;  // on the axis there is nothing to slide along
  const Vec3 tangent = Normalized(toWorld.Direction(Cross(Axis(), arm)));
  // The acceleration is subtracted because the chain lags behind: when the object speeds up to the
  // right, the chain is pulled left.
  const float pull = Dot(tangent, ProjectSettings::Gravity - acceleration * _swingInfluence);
  // The exponential makes the damping independent of the frame rate: at 6, about 55% of the speed
  // is left after 0.1 seconds, in however many frames.
  chain.Speed = (chain.Speed + ToDegrees(pull / radius) * seconds) * std::exp(-_damping * seconds);

  const float unstopped = chain.Angle + chain.Speed * seconds;
  chain.Angle = std::clamp(unstopped, chain.MinAngle, chain.MaxAngle);
  // Without this, speed would build up against the stop and hold the chain there after the pull
  // has turned.
  if (chain.Angle != unstopped) chain.Speed = 0;
}
