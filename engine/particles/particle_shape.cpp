/*
 * Turns a shape's settings and random numbers into a start position and a direction. DrawPlain
 * works on the bare shape around the origin, and Draw then scales, turns and shifts the result
 * into the object's space. DrawOnSurface goes another way: Measure sums up the mesh's triangle
 * areas, a random number picks a triangle by its share of the sum, and the start comes out in the
 * world.
 */
#include "engine/particles/particle_shape.hpp"

#include "engine/data/fields.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"

void ParticleShape::Describe(Fields& f) {
  f("kind", Kind);
  f("radius", Radius);
  f("thickness", Thickness);
  f("arc", Arc);
  f("angle", Angle);
  f("position", Position);
  f("rotation", Rotation);
  f("scale", Scale);
  f("source", Source);
}

static ParticleStart DrawPlain(const ParticleShape& shape, QuickRandom& random) {
  auto onArc = [&] {
    float angle = ToRadians(shape.Arc) * random.Share();
    return Vec3{std::cos(angle), std::sin(angle), 0};
  };
  // The inner edge as a share of the radius: a thickness of 0.25 gives 0.75, so particles begin
  // between 0.75 and 1 times the radius.
  const float inside = 1 - Clamp01(shape.Thickness);
  switch (shape.Kind) {
    case ParticleShapeKind::Sphere: {
      float z = random.Between(-1, 1);
      // A height drawn evenly covers a sphere evenly; two random angles would crowd the poles.
      Vec3 out = onArc() * std::sqrt(1 - z * z) + Vec3::Forward * z;
      // Volume grows with the cube of the distance, hence the cube root: a draw of 0.5 in a full
      // sphere lands at 0.79 of the radius, with half of the volume inside. The circle needs a
      // square root for the same reason.
      return {out * shape.Radius * std::cbrt(random.Between(inside * inside * inside, 1)), out};
    }
    case ParticleShapeKind::Circle: {
      Vec3 out = onArc();
      return {out * shape.Radius * std::sqrt(random.Between(inside * inside, 1)), out};
    }
    case ParticleShapeKind::Cone: {  // the farther from the middle, the more they lean
      Vec3 out = onArc() * std::sqrt(random.Between(inside * inside, 1));
      // At the rim they lean by the whole angle, in the middle not at all. The limit of 89 degrees
      // keeps the tangent finite.
      return {out * shape.Radius, Normalized(out * std::tan(ToRadians(std::min(shape.Angle, 89.f))) + Vec3::Forward)};
    }
    case ParticleShapeKind::Box: {
      float x = random.Between(-0.5f, 0.5f), y = random.Between(-0.5f, 0.5f);
      return {{x, y, random.Between(-0.5f, 0.5f)}, Vec3::Forward};
    }
    case ParticleShapeKind::Edge: return {{random.Between(-1, 1) * shape.Radius, 0, 0}, Vec3::Forward};
    case ParticleShapeKind::Point:
    case ParticleShapeKind::Surface: return {{}, Vec3::Forward};
  }
  return {};
}

ParticleStart ParticleStarts::Draw(const ParticleShape& shape, QuickRandom& random) const {
  ParticleStart start = DrawPlain(shape, random);
  if (shape.Rotation == Vec3::Zero) return {shape.Position + start.Position * shape.Scale, start.Direction};
  Quat turn = Quat::Euler(shape.Rotation);
  return {shape.Position + turn * (start.Position * shape.Scale), turn * start.Direction};
}

void ParticleStarts::Measure(const Mesh& mesh) {
  // The sums are kept until another mesh or a new version of this one comes.
  if (_mesh == mesh.MirrorId() && _version == mesh.Version()) return;
  _mesh = mesh.MirrorId();
  _version = mesh.Version();
  _areas.clear();
  float sum = 0;
  for (size_t i = 0; i + 2 < mesh.Indices.size(); i += 3) {
    Vec3 a = mesh.Positions[mesh.Indices[i]];
    // This is twice the area, which doesn't matter, since only the ratios count.
    sum += Length(Cross(mesh.Positions[mesh.Indices[i + 1]] - a, mesh.Positions[mesh.Indices[i + 2]] - a));
    _areas.push_back(sum);
  }
}

std::optional<ParticleStart> ParticleStarts::DrawOnSurface(const ParticleShape& shape, QuickRandom& random) {
  auto plain = shape.Source.As<MeshRenderer>();
  auto skinned = shape.Source.As<SkinnedRenderer>();
  const Mesh* mesh = plain ? plain->Shape().Get() : skinned ? skinned->Shape().Get() : nullptr;
  if (!mesh) return {};
  Measure(*mesh);
  if (_areas.empty()) return {};
  // Finds the first sum above the draw, which skips triangles without area: with sums 2, 2 and 6,
  // a draw of 2 picks the third.
  auto found = std::ranges::upper_bound(_areas, random.Share() * _areas.back());
  // If rounding makes the draw as large as the whole sum, nothing is above it, and the last
  // triangle is taken.
  auto triangle = size_t(std::min(found, _areas.end() - 1) - _areas.begin()) * 3;
  auto corner = [&](size_t i) {
    uint32_t vertex = mesh->Indices[triangle + i];
    return plain ? plain->Tf().ToWorld(mesh->Positions[vertex]) : skinned->VertexInWorld(vertex);
  };
  Vec3 a = corner(0), b = corner(1) - a, c = corner(2) - a;
  float u = random.Share(), v = random.Share();
  // Points in the far half of the parallelogram are folded back into the triangle: 0.8 and 0.6
  // become 0.2 and 0.4.
  if (u + v > 1) {
    u = 1 - u;
    v = 1 - v;
  }
  return ParticleStart{a + b * u + c * v, Normalized(Cross(b, c))};
}
