/*
 * Shrinks a body that wants to go somewhere but is stuck, and gives it back its size where that
 * fits. Positions are compared about once a second. `_own` holds the full size while the body is
 * small, and is empty otherwise.
 */
#include "game/enemies/controller/tools/squeeze.hpp"

#include "engine/navigation/nav_grid.hpp"
#include "engine/physics/physics.hpp"

Squeeze::Size Squeeze::Size::Of(const CharacterController& body) {
  return {body.Radius(), body.Height(), body.Center().Y - body.Height() / 2};
}

void Squeeze::Size::PutOn(CharacterController& body) const {
  const Vec3 center = body.Center();
  body.SetRadius(Radius);
  body.SetHeight(Height);
  // Keeps the feet in place: with Foot at 0, shrinking from 2 to 1 lowers the center from 1 to
  // 0.5.
  body.SetCenter({center.X, Foot + Height / 2, center.Z});
}

bool Squeeze::Size::FitsAt(const Transform& place) const {
  constexpr float OffTheGround = 0.4f;
  static const LayerMask solids = Layers::Mask({"Default", "skip-navmesh"});
  // The lower end is raised so that the ground itself doesn't count as an obstacle.
  const Vec3 low = Vec3::Up * (Foot + Radius + OffTheGround), high = Vec3::Up * (Foot + Height - Radius);
  return !Physics::Touches(Shape::Capsule(low, high, Radius), Pose{place.Position()}, solids, Triggers::Ignore);
}

void Squeeze::Step(CharacterController& body, std::optional<Vec3> goal) {
  constexpr double Seconds = 1;
  constexpr float GetsOnBy = 0.2f, Arrived = 0.15f;
  const Vec3 place = body.Tf().Position();
  const bool wasWalking = std::exchange(_isWalking, bool(goal));
  // Starts measuring afresh, or the time spent standing would count as being stuck.
  if (goal && !wasWalking) {
    _last = place;
    _timer.Reset();
  }
  if (!_timer.IsFired(Seconds)) return;

  const bool getsOn = Length(Flat(place - std::exchange(_last, place))) > GetsOnBy;
  if (_own && _own->FitsAt(body.Tf())) {
    _own->PutOn(body);
    _own.reset();
  } else if (!_own && goal && !getsOn && Length(Flat(*goal - place)) > Arrived) {
    _own = Size::Of(body);
    const Size small{std::min(_own->Radius, NavGrid::Radius),
                     std::min(_own->Height, NavGrid::HeightCells * NavGrid::CellHeight), _own->Foot};
    small.PutOn(body);
  }
}
