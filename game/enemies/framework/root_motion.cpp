#include "game/enemies/framework/root_motion.hpp"

#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/physics/physics.hpp"
#include "game/enemies/framework/ai.hpp"

REGISTER_TYPE(RootMotion);

void RootMotion::Describe(Fields& f) {
  f("ai", _ai);
  f("mover", _mover);
  f("controller", _controller);
}

void RootMotion::OnCreated() {
  if (!_mover) _mover = FindAbove<NavAgent>();
  if (!_controller) _controller = FindAbove<CharacterController>();
  if (!_ai) _ai = FindAbove<AI>();
}

// Returns the share of a step that is possible before it meets a foe. The agent knows the ground, but not who stands on
// it: it would walk into a foe, and press him against a wall.
float RootMotion::FreeShare(Vec3 way) const {
  if (!_ai || !_controller || !_controller->Enabled()) return 1;
  const Bounds body = _controller->WorldBounds();
  const Vec3 half = body.Extents(), line = Vec3::Up * (half.Y - half.X);
  const float length = Length(way);
  std::array<CastHit, 8> foes;
  const int count = Physics::SweepAll(Shape::Capsule(-line, line, half.X), {body.Center()}, way / length, length, foes,
                                      _ai->Faction().EnemyControllerLayersMask(), Triggers::Ignore);
  float free = length;
  for (const CastHit& foe : std::span(foes).first(size_t(count)))
    if (Dot(foe.Collider->Tf().Position() - Tf().Position(), way) > 0) free = std::min(free, foe.Distance);
  return free / length;
}

void RootMotion::OnAnimatorMove(Animator& animator) {
  if (const Vec3 way = animator.DeltaPosition(); !MovementDeactivator.IsActive() && way != Vec3::Zero) {
    if (_mover && _mover->IsOnMesh())
      _mover->Move(way * FreeShare(way));
    else if (_controller && _controller->Enabled())
      _collisionFlags = _controller->Move(way);
  }
  if (const Quat turn = animator.DeltaRotation(); !RotationDeactivator.IsActive() && _ai && turn != Quat::Identity)
    _ai->Tf().SetRotation(Normalized(_ai->Tf().Rotation() * turn));
}
