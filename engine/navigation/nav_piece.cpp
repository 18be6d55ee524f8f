/*
 * Turns components into the parts that tiles are built from. Enabling and disabling only tells
 * NavMesh, which calls Capture when it needs the part. Each Capture starts from At, fills in the
 * shape in world space and registers its tiles with Cover. Wrong settings leave it as exceptions,
 * whereas Validate reports a wrong area to the checker.
 */
#include "engine/navigation/nav_piece.hpp"

#include <fmt/format.h>

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_mesh.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/scene.hpp"

REGISTER_TYPE(NavSurface);
REGISTER_TYPE(NavObstacle);
REGISTER_TYPE(NavAreaVolume);
REGISTER_TYPE(NavLink);

namespace {
int AreaNamed(Name name) {
  int area = NavAreas::Index(name.Text());
  if (area < 0) throw std::invalid_argument(fmt::format("there is no area \"{}\"", name.Text()));
  return area;
}

void CheckArea(Name name, Checker& check) {
  check.Expect(NavAreas::Index(name.Text()) >= 0, fmt::format("has no area \"{}\"", name.Text()));
}

bool IsGround(const Collider& collider, LayerMask layers) {
  // Colliders with a body and characters can move, and a surface isn't captured again when they
  // do.
  return collider.Enabled() && !collider.IsTrigger() && layers.Has(collider.Object().Layer()) && !collider.Body() &&
         !As<const CharacterController>(&collider);
}

// Collects colliders even below roots that sleep until the whole scene is ready.
void CollectGround(SceneObject& object, LayerMask layers, std::vector<NavPart::GroundPiece>& ground) {
  for (auto collider : object.FindAll<Collider>()) {
    if (!IsGround(*collider, layers)) continue;
    try {
      Solid shape = collider->PlacedSolid();
      auto mesh = shape.Mesh ? shape.Mesh->shared_from_this() : nullptr;
      ground.push_back({shape, shape.Box(), std::move(mesh)});
    } catch (const std::invalid_argument&) {}  // the physics world also refuses this collider, and logs why
  }
  for (Transform* child : object.Tf().Children())
    if (child->Object().ActiveSelf()) CollectGround(child->Object(), layers, ground);
}
}  // namespace

void NavPiece::OnEnabled() { NavMesh::Get().Enter(*this); }
void NavPiece::OnDisabled() { NavMesh::Get().Leave(*this); }

// Tiles sort their parts by Number, and the id keeps a piece's place in that order when it is
// captured again.
NavPart NavPiece::At(NavPart::Kind kind) const { return {.Is = kind, .Number = Id()}; }

NavVolume NavPiece::BoxAt(Vec3 center, Vec3 size) const {
  const Mat4& place = Tf().ToWorldMatrix();
  // The height comes from the box around the transformed volume, so the prism stays upright even
  // if the object is tilted.
  Bounds box = place * Bounds::Around(center, size);
  NavVolume volume{.Low = box.Min.Y, .High = box.Max.Y};
  // In order around the outline: a size of 2 by 4 gives (-1, -2), (-1, 2), (1, 2) and (1, -2)
  // before the transform.
  constexpr Vec2 Corners[]{{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}};
  for (int i = 0; i < 4; ++i)
    volume.Corners[i] = place.Point(center + Vec3{Corners[i].X * size.X, 0, Corners[i].Y * size.Z});
  return volume;
}

NavPart NavSurface::Capture() const {
  NavPart part = At(NavPart::Kind::Ground);
  // Searches the whole scene, not just what is below this object.
  for (auto root : Object().InScene()->Roots())
    if (root->ActiveSelf()) CollectGround(*root, Layers, part.Ground);
  for (auto& piece : part.Ground) part.Cover(piece.Box);
  return part;
}
void NavSurface::Describe(Fields& f) { f("layers", Layers); }

NavPart NavObstacle::Capture() const {
  NavPart part = At(NavPart::Kind::Obstacle);
  part.Volume = BoxAt(Center, Size);
  if (IsRound) {
    Vec3 scale = Tf().Scale();
    // A cylinder is described by its centre in the first corner. It can't be oval, so the wider
    // side counts: a size of 2 by 1 with a scale of 1 by 3 gives max(2, 3) / 2 = 1.5.
    part.Volume.Corners[0] = Tf().ToWorld(Center);
    part.Volume.Radius = std::max(std::abs(Size.X * scale.X), std::abs(Size.Z * scale.Z)) / 2;
  }
  part.Cover(part.Volume.Box());
  return part;
}
void NavObstacle::Describe(Fields& f) {
  f("center", Center);
  f("size", Size);
  f("isRound", IsRound);
}

NavPart NavAreaVolume::Capture() const {
  NavPart part = At(NavPart::Kind::Area);
  part.Volume = BoxAt(Center, Size);
  part.Cover(part.Volume.Box());
  part.Area = AreaNamed(Area);
  return part;
}
void NavAreaVolume::Validate(Checker& check) const { CheckArea(Area, check); }
void NavAreaVolume::Describe(Fields& f) {
  f("center", Center);
  f("size", Size);
  f("area", Area);
}

NavPart NavLink::Capture() const {
  NavPart part = At(NavPart::Kind::Link);
  part.Way = {Tf().ToWorld(Start), Tf().ToWorld(End), {}, IsTwoWay};
  // Horizontal and at right angles to the link; a Width of 3 makes it 1.5 m long.
  part.Way.Side = Normalized(Cross(Vec3::Up, part.Way.End - part.Way.Start)) * (Width / 2);
  part.Cover(Bounds::Nothing().With(part.Way.Start).With(part.Way.End));
  part.Area = AreaNamed(Area);
  return part;
}
void NavLink::Validate(Checker& check) const { CheckArea(Area, check); }
void NavLink::Describe(Fields& f) {
  f("start", Start);
  f("end", End);
  f("width", Width);
  f("isTwoWay", IsTwoWay);
  f("area", Area);
}
