/*
 * Lays the visible cart on the ground in each late frame. The first two wheels give the middle of
 * the axle, and the handle gives the direction.
 */
#include "game/world/dressing/cart.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/props/surfaces/ground_below.hpp"

REGISTER_TYPE(Cart);

void Cart::OnLateFrame() {
  if (_wheels.size() < 2) return;
  _wheelsPositions.resize(_wheels.size());
  // If the ground is covered by other things, the wheel keeps its last position.
  for (size_t i = 0; i < _wheels.size(); ++i)
    _wheelsPositions[i] = GroundUnder(_wheels[i]->Position()).value_or(_wheelsPositions[i]);

  const Vec3 left = _wheelsPositions[0], right = _wheelsPositions[1], middle = (left + right) / 2;
  const Vec3 ahead = Normalized(_hands->Position() - middle);
  // The up direction is perpendicular to both handle and axle, so the cart tilts when one wheel
  // stands higher.
  _fx->SetPose(middle, Quat::Look(ahead, Cross(ahead, Normalized(right - left))));
}

std::optional<Vec3> Cart::GroundUnder(Vec3 wheel) const {
  constexpr float Reach = 2;
  const auto hit = CastToGround(wheel + Vec3::Up, _wheelRadius, Reach);
  // Without a hit the wheel hangs free: at height 3 with radius 0.5, its lowest point is 2.5.
  if (!hit) return wheel - Vec3::Up * _wheelRadius;
  return IsGround(*hit) ? std::optional(hit->Point) : std::nullopt;
}

void Cart::Describe(Fields& f) {
  f("hands", _hands, Fill::Required);
  f("fx", _fx, Fill::Required);
  f("wheels", _wheels);
  f("wheelRadius", _wheelRadius);
}

void Cart::Validate(Checker& check) const {
  check.Expect(_wheels.size() >= 2 && _wheelRadius > 0, "needs two wheels, and a radius for them");
}
