#include "game/world/dressing/cart.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "game/props/surfaces/ground_material_provider.hpp"

REGISTER_TYPE(Cart);

void Cart::OnLateFrame() {
  if (_wheels.size() < 2) return;
  _wheelsPositions.resize(_wheels.size());
  for (size_t i = 0; i < _wheels.size(); ++i)
    _wheelsPositions[i] = GroundUnder(_wheels[i]->Position()).value_or(_wheelsPositions[i]);

  const Vec3 left = _wheelsPositions[0], right = _wheelsPositions[1], middle = (left + right) / 2;
  const Vec3 ahead = Normalized(_hands->Position() - middle);
  _fx->SetPose(middle, Quat::Look(ahead, Cross(ahead, Normalized(right - left))));
}

// Ground is what has a ground material. Stones and people on the way are looked through.
std::optional<Vec3> Cart::GroundUnder(Vec3 wheel) const {
  constexpr int MostCasts = 10;
  constexpr float Reach = 2, IntoIt = 0.01f;  // a cast that starts inside something doesn't hit it
  static const LayerMask layers = Layers::Mask({"Default"});
  Vec3 from = wheel + Vec3::Up;
  for (int cast = 0; cast < MostCasts; ++cast) {
    const auto hit = Physics::Sweep(Shape::Sphere(_wheelRadius), from, -Vec3::Up, Reach, layers, Triggers::Ignore);
    if (!hit) return wheel - Vec3::Up * _wheelRadius;
    if (hit->Collider->Find<GroundMaterialProvider>()) return hit->Point;
    from.Y -= hit->Distance + IntoIt;
  }
  return std::nullopt;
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
