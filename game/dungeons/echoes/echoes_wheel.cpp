#include "game/dungeons/echoes/echoes_wheel.hpp"

#include "engine/render/mesh.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace {
Vec3 ThinnestAxis(Vec3 size) {
  if (size.X <= size.Y && size.X <= size.Z) return Vec3::Right;
  return size.Y <= size.Z ? Vec3::Up : Vec3::Forward;
}
}  // namespace

Vec3 EchoesWheel::Axle(Ref<const Transform> wheel) {
  constexpr bool AlsoInactive = true;
  const auto drawn = wheel ? wheel->Object().FindBelow<MeshRenderer>(AlsoInactive) : nullptr;
  if (!drawn || !drawn->Shape()) return Vec3::Right;
  const Vec3 inWorld = drawn->Tf().Rotation() * ThinnestAxis(drawn->Shape()->Box().Size());
  return Normalized(Inverse(wheel->Rotation()) * inWorld);
}
