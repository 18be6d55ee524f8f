#include "game/dungeons/echoes/echoes_rope.hpp"

#include "engine/render/mesh.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace {
Ptr<Mesh> ShapeOfRope(const Transform& rope) {
  const auto drawn = rope.Object().Find<MeshRenderer>();
  return drawn ? drawn->Shape() : nullptr;
}
}  // namespace

EchoesRope::Ends EchoesRope::EndsOf(const Transform& rope) {
  const auto shape = ShapeOfRope(rope);
  if (!shape) return {rope.Position(), rope.Position()};
  const Bounds box = shape->Box();
  const Vec3 half = Vec3::Up * (box.Size().Y / 2);
  const Vec3 one = rope.ToWorld(box.Center() + half), other = rope.ToWorld(box.Center() - half);
  return one.Y >= other.Y ? Ends{one, other} : Ends{other, one};
}

void EchoesRope::Stretch(Transform& rope, Vec3 from, Vec3 to) {
  constexpr float Shortest = 0.01f;
  const auto shape = ShapeOfRope(rope);
  const float length = Distance(from, to);
  if (!shape || length < Shortest) return;
  const Bounds box = shape->Box();
  const Vec3 scale = rope.LocalScale();
  rope.SetLocalScale({scale.X, length / box.Size().Y, scale.Z});
  rope.SetRotation(Quat::FromTo(Vec3::Up, to - from));
  const Vec3 foot = rope.ToWorld(box.Center() - Vec3::Up * (box.Size().Y / 2));
  rope.SetPosition(rope.Position() + from - foot);
}
