/*
 * Derives the measures of an axe from the colliders of its model. The constructor picks the
 * collider whose centre lies farthest towards the blade side as the blade, and the contact test
 * and the edge point build on that choice. The centre of mass and the thickness take the other
 * colliders into account too. Models without suitable colliders get fallback values.
 */
#include "game/mechanics/powers/amazons/axe_shape.hpp"

#include "engine/physics/simple_colliders.hpp"

namespace {
float VolumeOf(const Collider& part) {
  const Vec3 scale = part.Tf().Scale();
  const float stretch = std::abs(scale.X * scale.Y * scale.Z);
  if (const auto* box = As<const BoxCollider>(&part)) return stretch * box->Size().X * box->Size().Y * box->Size().Z;
  if (const auto* ball = As<const SphereCollider>(&part))
    return stretch * 4 / 3 * Pi * ball->Radius() * ball->Radius() * ball->Radius();
  if (const auto* capsule = As<const CapsuleCollider>(&part))
    return stretch * Pi * capsule->Radius() * capsule->Radius() * capsule->Height();
  // Other shapes have no weight in the centre of mass.
  return 0;
}

// Adds up what the box's three half axes contribute along a unit direction. A box of 0.2 by 0.1,
// seen at 45 degrees between those two sides, measures 2 * (0.1 + 0.05) * 0.707, about 0.21.
float ExtentAlong(const BoxCollider& box, Vec3 direction) {
  const Transform& place = box.Tf();
  const Vec3 half = box.Size() * place.Scale() / 2;
  return 2 * (std::abs(half.X * Dot(place.Right(), direction)) + std::abs(half.Y * Dot(place.Up(), direction)) +
              std::abs(half.Z * Dot(place.Forward(), direction)));
}
}  // namespace

AxeShape::AxeShape(const Transform& model, Vec3 bladeSide)
    : _model(&model),
      _bladeSide(bladeSide == Vec3::Zero ? Vec3::Forward : Normalized(bladeSide)),
      _colliders(model.Object().FindAllBelow<Collider>(true)) {
  for (const Ref<Collider>& part : _colliders) {
    const float side = AlongBladeSide(part->WorldBounds().Center());
    // The first collider is taken whatever its value, which may be negative. On a tie the earlier
    // one stays.
    if (_blade && side <= _edgeFrom) continue;
    _blade = part;
    _edgeFrom = side;
  }
}

bool AxeShape::IsBladeContact(Ref<const Collider> part, Vec3 point) const {
  // The point must lie at the blade's centre or beyond, so a touch with its rear half doesn't
  // count.
  return part && part == _blade && AlongBladeSide(point) >= _edgeFrom;
}

Vec3 AxeShape::EdgePoint() const {
  if (!_blade) return _model->Position();
  const auto* box = As<const BoxCollider>(_blade.Get());
  if (!box) return _blade->WorldBounds().Center();
  // The direction is needed in the box's own space, where half the size leads from the centre to a
  // face. If it is (0, 0, 1) and the size is 0.3 along Z, the point lies 0.15 in front of the
  // centre.
  const Vec3 outwards = Normalized(box->Tf().DirectionToLocal(_model->DirectionToWorld(_bladeSide)));
  return box->Tf().ToWorld(box->Center() + outwards * box->Size() / 2);
}

// Weighs the colliders by volume, as if they had one density. A handle of volume 1 at 0 and a head
// of volume 3 at 0.4 give 0.3.
Vec3 AxeShape::CentreOfMass() const {
  Vec3 sum;
  float weight = 0;
  for (const Ref<Collider>& part : _colliders) {
    const float volume = VolumeOf(*part);
    sum += part->WorldBounds().Center() * volume;
    weight += volume;
  }
  return weight > 0 ? sum / weight : _model->Position();
}

float AxeShape::Thickness() const {
  constexpr float WithoutBoxes = 0.06f;
  float thickness = 0;
  for (const Ref<Collider>& part : _colliders)
    if (const auto* box = As<const BoxCollider>(part.Get()))
      thickness = std::max(thickness, ExtentAlong(*box, FlatSide()));
  return thickness > 0 ? thickness : WithoutBoxes;
}
