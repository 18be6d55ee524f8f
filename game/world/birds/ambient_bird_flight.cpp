// A bird flies by pushing its body forwards and turning its nose. Only over the last half metre is its position set
// directly.
#include "engine/animation/animator.hpp"
#include "engine/math/damping.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/world/birds/ambient_bird.hpp"
#include "game/world/birds/ambient_bird_controller.hpp"
#include "game/world/birds/bird_chance.hpp"

namespace {
// Forces and lengths are those of a bird of scale 1. All but CruiseEndsAt grow with the scale.
constexpr float TakeOffPush = 50, TakeOffLift = 100, CruiseForce = 70, ApproachForce = 50;
constexpr float ClimbOutSeconds = 1, ClearOfGroundSeconds = 0.2f, TurnsPerSecond = 0.5f;
constexpr float SteepRise = 0.5f;  // the sine of the angle above which it can't climb straight to its target
constexpr float CruiseEndsAt = 1.5f, BrakesFrom = 5, BrakesHardFrom = 1.5f, LandsFrom = 0.5f, SettledAt = 0.05f;
constexpr float FlightDamping = 0.5f, SettleSmoothTime = 0.5f, LongestSettling = 2;
constexpr float ProbeLength = 0.15f, ObstacleProbeLength = 0.75f;
constexpr float FlyAwayVolume = 0.1f;
constexpr Name Banking = "flyingDirectionX";

float FindBankingAngle(Vec3 birdForward, Vec3 dirToTarget) { return Cross(birdForward, dirToTarget).Y; }
}  // namespace

void AmbientBird::FlyToTarget(Vec3 point, Ref<SceneObject> target) {
  if (_doing == Activity::Dead) return;
  _target = target;
  _targetPosition = point;
  std::exchange(_flight, CancelSource::Linked(this)).Cancel();
  Fly(point, _flight).Detach();
}

void AmbientBird::AbortFlyToTarget() {
  _flight.Cancel();
  _solidCollider->SetEnabled(_solidColliderOnLanding);
  _animator->SetBool("landing", false);
  _animator->SetFloat(Banking, 0);
  Level();
  FlyAway();
}

Task<> AmbientBird::Fly(Vec3 point, CancelToken flight) {
  co_await TakeOff(flight);
  co_await Cruise(point, flight);
  co_await Approach(point, flight);
  co_await Land(point, flight);
}

Task<> AmbientBird::TakeOff(CancelToken flight) {
  if (!_flyAwaySounds.empty()) _voice->PlayOver(BirdChance::AnyOf(_flyAwaySounds), FlyAwayVolume);
  _doing = Activity::Flying;
  _body->SetKinematic(_paused);
  _body->SetVelocity({});
  _body->SetLinearDamping(FlightDamping);
  _animator->AppliesRootMotion = false;
  _animator->SetBool("flying", true);
  _animator->SetBool("landing", false);

  while (!_animator->Current(0).Is("fly")) co_await Wait::NextFrame(flight);
  _body->AddForce((Tf().Forward() * TakeOffPush + Tf().Up() * TakeOffLift) * Scale() * _speedScale);
  for (float flown = 0; flown < ClimbOutSeconds; flown += float(Time::Delta())) {
    if (flown > ClearOfGroundSeconds && _controller->CollidesWithObjects()) _solidCollider->SetEnabled(true);
    co_await NextUnpausedFrame(flight);
  }
}

// Turns the bird towards the point and pushes it forwards. `share` is how much of the turn is done: 0 is the rotation
// `from`, 1 looks at the point. Returns the rotation that looks at the point.
Quat AmbientBird::Steer(Vec3 towards, Quat from, float share, float force) {
  const Vec3 direction = Normalized(towards - Tf().Position());
  const Quat look = Quat::Look(direction);
  _animator->SetFloat(Banking, FindBankingAngle(Tf().Forward(), direction));
  Tf().SetRotation(Slerp(from, look, share));
  _body->SetAngularVelocity({});
  _body->AddForce(Tf().Forward() * (force * Scale() * _speedScale * float(Time::Delta())));
  return look;
}

Task<> AmbientBird::Cruise(Vec3 point, CancelToken flight) {
  const float distance = Distance(Tf().Position(), point);
  const Vec3 aheadAndUp = Tf().Position() + (Flat(Tf().Forward()) + Vec3::Up * SteepRise) * distance;
  float turned = 0;
  for (const Quat from = Tf().Rotation(); Normalized(point - Tf().Position()).Y > SteepRise;) {
    Steer(aheadAndUp, from, turned, CruiseForce);
    turned += float(Time::Delta()) * TurnsPerSecond;
    Probe(Triggers::Ignore);
    co_await NextUnpausedFrame(flight);
  }

  const Quat from = Tf().Rotation();
  for (bool isThere = false; !isThere;) {
    const Quat look = Steer(point, from, turned, CruiseForce);
    isThere = std::abs(Dot(Tf().Rotation(), look)) > 0.999999f && Distance(Tf().Position(), point) < CruiseEndsAt;
    turned += float(Time::Delta()) * TurnsPerSecond;
    Probe(Triggers::Ignore);
    co_await NextUnpausedFrame(flight);
  }
}

Task<> AmbientBird::Approach(Vec3 point, CancelToken flight) {
  while (true) {
    Probe(Triggers::Include);
    if (flight.Cancelled()) throw Cancelled{};
    Steer(point, {}, 1, ApproachForce);
    const float distance = Distance(Tf().Position(), point) / Scale();
    if (distance <= BrakesHardFrom) _solidCollider->SetEnabled(_solidColliderOnLanding);
    if (distance < LandsFrom) co_return;
    if (distance <= BrakesFrom) _body->SetLinearDamping(distance <= BrakesHardFrom ? 2 : 1);
    co_await NextUnpausedFrame(flight);
  }
}

Task<> AmbientBird::Land(Vec3 point, CancelToken flight) {
  _doing = Activity::Landing;
  _animator->SetFloat(Banking, 0);
  _animator->SetBool("landing", true);
  _animator->SetBool("flying", false);
  _body->SetKinematic(true);  // from here on its position is set directly

  std::vector<Ref<Collider>> sitters;
  Physics::Overlap(Shape::Sphere(SettledAt * Scale()), point, sitters);
  for (const auto sitter : sitters)
    if (const auto bird = sitter->Find<AmbientBird>(); bird && bird.Get() != this) bird->FlyAway();

  const Quat from = Tf().Rotation(), level = Quat::Euler(0, from.ToEuler().Y, 0);
  Vec3 velocity;
  for (float settling = 0; settling <= LongestSettling && Distance(Tf().Position(), point) > SettledAt * Scale();) {
    const auto seconds = float(Time::Delta());
    Tf().SetPose(SmoothDamp(Tf().Position(), point, velocity, SettleSmoothTime, seconds),
                 Slerp(from, level, 4 * settling));
    settling += seconds;
    co_await NextUnpausedFrame(flight);
  }

  _body->SetLinearDamping(FlightDamping);
  _animator->SetBool("landing", false);
  _animator->AppliesRootMotion = true;
  Tf().SetPose(point, level);
  _doing = Activity::Resting;
}

// Keeps the bird from flying into floors and ceilings, and sends it to another place if an obstacle is in its way.
void AmbientBird::Probe(Triggers ground) {
  const Vec3 here = Tf().Position(), velocity = _body->Velocity();
  auto meets = [this](Vec3 from, Vec3 direction, float length, Triggers triggers) {
    const auto hit = Physics::Ray(from, direction, length * Scale(), Layers::DefaultQuery, triggers);
    return hit && hit->Collider->Body() != _body;
  };
  if ((velocity.Y < 0 && meets(here, -Vec3::Up, ProbeLength, ground)) ||
      (velocity.Y > 0 && meets(here, Vec3::Up, ProbeLength, Triggers::Ignore)))
    _body->SetVelocity(Flat(velocity));

  const Vec3 beak = here + Tf().Forward() * (ProbeLength * Scale()), ahead = Normalized(Flat(Tf().Forward()));
  // A bird that is almost there must not avoid the perch on which it is about to land.
  const bool isAlmostThere = Distance(here, _targetPosition) < BrakesHardFrom * Scale();
  if (_controller->CollidesWithObjects() && !isAlmostThere && ahead != Vec3::Zero &&
      meets(beak, ahead, ObstacleProbeLength, Triggers::Ignore))
    AbortFlyToTarget();
}
