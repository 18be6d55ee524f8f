#include "engine/physics/solid.hpp"

#include <stdexcept>

#include "engine/physics/bullet.hpp"
#include "engine/physics/collision_mesh.hpp"
#include "engine/physics/gap.hpp"
#include "engine/physics/physics.hpp"
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa3.h>
#pragma clang diagnostic pop

namespace {
constexpr Vec3 Abs(Vec3 v) { return {v.X < 0 ? -v.X : v.X, v.Y < 0 ? -v.Y : v.Y, v.Z < 0 ? -v.Z : v.Z}; }
Vec3 Unit(Vec3 v) { return v / Length(v); }  // works for very short vectors too, unlike Normalized

Vec3 ClosestOnLine(Vec3 a, Vec3 b, Vec3 point) {
  float square = LengthSquared(b - a);
  return square > 0 ? a + (b - a) * Clamp01(Dot(point - a, b - a) / square) : a;
}

// These convert between the world and a mesh's own space, in which it isn't scaled. PointOutOf doesn't add the mesh's
// position.
Vec3 DirectionInto(const Solid& mesh, Vec3 v) {
  return Vec3{Dot(mesh.Axes[0], v), Dot(mesh.Axes[1], v), Dot(mesh.Axes[2], v)} / (mesh.Size * mesh.Size);
}
Vec3 PointInto(const Solid& mesh, Vec3 point) { return DirectionInto(mesh, point - mesh.At.Position); }
Bounds BoxInto(const Solid& mesh, const Bounds& box) {
  Vec3 half = box.Extents(), squares = mesh.Size * mesh.Size;
  Vec3 halfInside = Vec3{Dot(Abs(mesh.Axes[0]), half), Dot(Abs(mesh.Axes[1]), half), Dot(Abs(mesh.Axes[2]), half)};
  return Bounds::Around(PointInto(mesh, box.Center()), halfInside / squares * 2);
}
Vec3 NormalOutOf(const Solid& mesh, Vec3 normal) {
  normal = normal / (mesh.Size * mesh.Size);
  return Unit(mesh.Axes[0] * normal.X + mesh.Axes[1] * normal.Y + mesh.Axes[2] * normal.Z);
}
Vec3 PointOutOf(const Solid& mesh, Vec3 p) { return mesh.Axes[0] * p.X + mesh.Axes[1] * p.Y + mesh.Axes[2] * p.Z; }

Solid Triangle(Vec3 a, Vec3 b, Vec3 c) {
  Solid triangle(Solid::Kind::Triangle, a, {});
  triangle.Axes[1] = b - a;
  triangle.Axes[2] = c - a;
  return triangle;
}

CollisionMesh::Triangle Corners(const Solid& triangle) {
  Vec3 a = triangle.At.Position;
  return {a, a + triangle.Axes[1], a + triangle.Axes[2]};
}

std::optional<float> RayToTriangle(Vec3 from, Vec3 direction, const CollisionMesh::Triangle& triangle) {
  Vec3 ab = triangle.B - triangle.A, ac = triangle.C - triangle.A, across = Cross(direction, ac);
  float facing = Dot(ab, across);  // above 0 when the ray comes from the front
  if (facing <= 0) return std::nullopt;
  const float edge = -1e-5f * facing;  // rays must not slip through between two triangles
  Vec3 start = from - triangle.A, up = Cross(start, ab);
  float b = Dot(start, across), c = Dot(direction, up);
  if (b < edge || c < edge || b + c > facing - edge) return std::nullopt;
  return Dot(ac, up) / facing;
}

std::optional<SurfaceHit> RayToOneTriangle(const Solid& triangle, Vec3 from, Vec3 direction, float length) {
  auto distance = RayToTriangle(from, direction, Corners(triangle));
  if (!distance || *distance < 0 || *distance > length) return std::nullopt;
  return SurfaceHit{from + direction * *distance, Front(triangle), *distance};
}

std::optional<SurfaceHit> RayToMesh(const Solid& solid, Vec3 from, Vec3 direction, float length) {
  Vec3 start = PointInto(solid, from), way = DirectionInto(solid, direction), normal;
  float nearest = length;
  bool hit = false;
  solid.Mesh->Along(start, start + way * length, [&](const CollisionMesh::Triangle& triangle) {
    auto distance = RayToTriangle(start, way, triangle);
    if (!distance || *distance < 0 || *distance > nearest) return;
    nearest = *distance;
    normal = Cross(triangle.B - triangle.A, triangle.C - triangle.A);
    hit = true;
  });
  if (!hit) return std::nullopt;
  return SurfaceHit{from + direction * nearest, NormalOutOf(solid, normal), nearest};
}

std::optional<SurfaceHit> RayToBox(const Solid& box, Vec3 from, Vec3 direction, float length) {
  const Quat back = Inverse(box.At.Rotation);
  Vec3 start = back * (from - box.At.Position), way = back * direction;
  auto [enter, leave] = Pass({-box.Size, box.Size}, start, way, length);
  if (enter > leave || (enter <= 0 && Bounds{-box.Size, box.Size}.Contains(start))) return std::nullopt;
  Vec3 at = Abs(start + way * enter) - box.Size;  // about 0 on the axis of the side that was hit, less on the others
  Vec3 normal = at.X >= at.Y && at.X >= at.Z ? Vec3{-Sign(way.X), 0, 0}
                : at.Y >= at.Z               ? Vec3{0, -Sign(way.Y), 0}
                                             : Vec3{0, 0, -Sign(way.Z)};
  return SurfaceHit{from + direction * enter, box.At.Rotation * normal, enter};
}

std::optional<SurfaceHit> RayToRound(const Solid& round, Vec3 from, Vec3 direction, float length) {
  const Vec3 line = round.Axes[1], start = from - round.At.Position;
  const float square = round.Radius * round.Radius;
  if (LengthSquared(start - ClosestOnLine(-line, line, start)) < square) return std::nullopt;
  float nearest = Infinity;
  auto toBall = [&](Vec3 middle) {
    Vec3 offset = start - middle;
    float along = Dot(offset, direction), inside = square - LengthSquared(offset - direction * along);
    if (inside >= 0) nearest = std::min(nearest, -along - std::sqrt(inside));
  };
  toBall(line);
  if (line != Vec3::Zero) {
    toBall(-line);
    Vec3 axis = Normalized(line), way = direction - axis * Dot(direction, axis);
    Vec3 offset = start - axis * Dot(start, axis);
    float a = LengthSquared(way), b = Dot(offset, way), c = LengthSquared(offset) - square, root = b * b - a * c;
    if (a > 1e-12f && root >= 0) {
      float distance = (-b - std::sqrt(root)) / a;
      Vec3 at = start + direction * distance;
      if (std::abs(Dot(at, axis)) <= Length(line)) nearest = std::min(nearest, distance);
    }
  }
  if (nearest < 0 || nearest > length) return std::nullopt;
  Vec3 at = start + direction * nearest;
  return SurfaceHit{round.At.Position + at, Unit(at - ClosestOnLine(-line, line, at)), nearest};
}

// Conservative advancement: moves `moving` on by the distance that is certainly free, again and again, until there is
// none. `moving` must be near the world's origin.
struct Advance {
  enum { Misses, Hits, StartsInside } What = Misses;
  SurfaceHit Hit{};
};
Advance AdvanceTo(Solid moving, Vec3 direction, float length, const Solid& still, bool isStoppedInside = false) {
  const float near = moving.Radius + still.Radius > 0.01f ? 1e-4f : 1e-3f;
  const Vec3 start = moving.At.Position;
  Vec3 normal;
  float way = 0;
  for (int i = 0; i < 32; ++i) {
    Gap gap = GapBetween(moving, still);
    if (i == 0 && gap.Distance <= 0 && !isStoppedInside) return {Advance::StartsInside};
    if (gap.IsDeep()) return {i == 0 ? Advance::StartsInside : Advance::Hits, {moving.At.Position, normal, way}};
    if (normal == Vec3::Zero || gap.Distance > near / 2) normal = gap.Normal;  // only exact while there is a distance
    float closing = -Dot(gap.Normal, direction);
    if (closing <= 1e-6f) return {};
    if (gap.Distance <= near) return {Advance::Hits, {gap.Point, normal, way}};
    way += gap.Distance / closing;
    if (way > length) return {};
    moving.At.Position = start + direction * way;
  }
  return {Advance::Hits, {moving.At.Position, normal, way}};
}

struct EpaSolid {  // with the functions that Bullet's EPA algorithm calls
  const Solid& Of;
  Vec3 Place;
  btTransform getWorldTransform() const { return btTransform(btQuaternion::getIdentity(), ToBullet(Place)); }
  btVector3 getLocalSupportWithMargin(const btVector3& direction) const {
    Vec3 towards = FromBullet(direction);
    return ToBullet(Of.Farthest(towards) + Normalized(towards) * Of.Radius);
  }
};

std::optional<Penetration> PenetrateConvex(const Solid& a, const Solid& b) {
  Gap gap = GapBetween(a, b);
  if (gap.Distance > 0) return std::nullopt;
  if (!gap.IsDeep()) return Penetration{gap.Normal, -gap.Distance};
  const Vec3 apart = a.At.Position - b.At.Position;
  btGjkEpaSolver3::sResults found{};
  btGjkEpaSolver3_Penetration(EpaSolid{a, apart}, EpaSolid{b, {}}, ToBullet(apart + Vec3{0, 1e-3f, 0}), found);
  // Sometimes Bullet finds no direction or a bad one, so this uses the best of that direction and some others.
  Penetration least{Vec3::Up, Infinity};
  for (Vec3 way :
       {FromBullet(found.normal), apart, Vec3::Up, a.Axes[0], a.Axes[1], a.Axes[2], b.Axes[0], b.Axes[1], b.Axes[2]})
    for (Vec3 out : {Normalized(way), Normalized(-way)}) {
      float depth = Dot(b.Farthest(out) - a.Farthest(-out) - apart, out) + a.Radius + b.Radius;
      if (out != Vec3::Zero && depth < least.Depth) least = {out, depth};
    }
  return least;
}
}  // namespace

void Solid::Turn() {
  Axes[0] = At.Rotation * Vec3{Size.X, 0, 0};
  Axes[1] = At.Rotation * Vec3{0, Size.Y, 0};
  Axes[2] = At.Rotation * Vec3{0, 0, Size.Z};
}

Solid Solid::Of(const CollisionMesh& mesh, const Pose& at, Vec3 scale) {
  return {mesh.IsConvex() ? Kind::Hull : Kind::Surface, at, scale, 0, &mesh};
}

Solid Solid::Of(const Shape& shape, const Pose& at) {
  auto check = [](bool good) {
    if (!good) throw std::invalid_argument("a shape without size, or with one that is no number");
  };
  if (!IsFinite(at.Position)) throw std::invalid_argument("a shape in a place that is no number");
  if (shape.HalfSize != Vec3::Zero) {
    check(IsFinite(shape.HalfSize) && Min(shape.HalfSize, Vec3::Zero) == Vec3::Zero);
    return Box(at, shape.HalfSize);
  }
  check(shape.Radius > 0 && std::isfinite(shape.Radius) && IsFinite(shape.A) && IsFinite(shape.B));
  Vec3 line = shape.B - shape.A;
  Pose middle((shape.A + shape.B) * 0.5f, line == Vec3::Zero ? Quat() : Quat::FromTo(Vec3::Up, line));
  return Round(at * middle, Length(line) / 2, shape.Radius);
}

Bounds Solid::Box() const {
  if (Is == Kind::Triangle)
    return Bounds{At.Position, At.Position}.With(At.Position + Axes[1]).With(At.Position + Axes[2]);
  Vec3 reach = Abs(Axes[0]) + Abs(Axes[1]) + Abs(Axes[2]);
  if (!Mesh) return Bounds{At.Position - reach, At.Position + reach}.Grown(Radius);
  Vec3 half = Mesh->Box().Extents(), middle = At.Position + PointOutOf(*this, Mesh->Box().Center());
  reach = Abs(Axes[0]) * half.X + Abs(Axes[1]) * half.Y + Abs(Axes[2]) * half.Z;
  return {middle - reach, middle + reach};
}

Vec3 Solid::Farthest(Vec3 direction) const {
  switch (Is) {
    case Kind::Round: return Dot(Axes[1], direction) < 0 ? -Axes[1] : Axes[1];
    case Kind::Box: {
      Vec3 sum;
      for (Vec3 axis : Axes) sum += Dot(axis, direction) < 0 ? -axis : axis;
      return sum;
    }
    case Kind::Triangle: {
      float b = Dot(Axes[1], direction), c = Dot(Axes[2], direction);
      return b <= 0 && c <= 0 ? Vec3{} : b >= c ? Axes[1] : Axes[2];
    }
    default: {
      Vec3 inside{Dot(Axes[0], direction), Dot(Axes[1], direction), Dot(Axes[2], direction)}, farthest;
      float most = -Infinity;
      for (Vec3 point : Mesh->Points())
        if (float along = Dot(point, inside); along > most) {
          most = along;
          farthest = point;
        }
      return PointOutOf(*this, farthest);
    }
  }
}

Passage Pass(const Bounds& box, Vec3 from, Vec3 direction, float length) {
  float enter = 0, leave = length;
  auto cut = [&](float min, float max, float start, float way) {
    if (std::abs(way) < 1e-12f) {
      if (start < min || start > max) leave = -1;
      return;
    }
    float a = (min - start) / way, b = (max - start) / way;
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
  };
  cut(box.Min.X, box.Max.X, from.X, direction.X);
  cut(box.Min.Y, box.Max.Y, from.Y, direction.Y);
  cut(box.Min.Z, box.Max.Z, from.Z, direction.Z);
  return {enter, leave};
}

Vec3 CastDirection(Vec3 from, Vec3 direction, float length) {
  if (!IsFinite(from) || !IsFinite(direction) || std::isnan(length))
    throw std::invalid_argument("a cast from, to or over something that is no number");
  return Normalized(direction);
}

std::optional<SurfaceHit> RayHit(const Solid& solid, Vec3 from, Vec3 direction, float length) {
  // Only the part of the ray inside the solid's box is cast: that keeps long rays exact.
  auto [enter, leave] = Pass(solid.Box().Grown(0.01f), from, direction, length);
  if (enter > leave) return std::nullopt;
  auto cast = solid.Is == Solid::Kind::Round      ? &RayToRound
              : solid.Is == Solid::Kind::Box      ? &RayToBox
              : solid.Is == Solid::Kind::Triangle ? &RayToOneTriangle
                                                  : &RayToMesh;
  auto hit = cast(solid, from + direction * enter, direction, leave - enter);
  if (hit) hit->Distance += enter;
  return hit;
}

Vec3 Front(const Solid& triangle) { return Unit(Cross(triangle.Axes[1], triangle.Axes[2])); }

bool AnyTriangle(const Solid& mesh, const Bounds& box, Vec3 origin, FunctionRef<bool(const Solid& triangle)> fits) {
  const Vec3 place = mesh.At.Position - origin;
  const bool mirrored = mesh.Size.X * mesh.Size.Y * mesh.Size.Z < 0;
  bool found = false;
  mesh.Mesh->In(BoxInto(mesh, box), [&](const CollisionMesh::Triangle& triangle) {
    if (found) return;
    Vec3 a = place + PointOutOf(mesh, triangle.A), b = place + PointOutOf(mesh, triangle.B),
         c = place + PointOutOf(mesh, triangle.C);
    found = fits(mirrored ? Triangle(a, c, b) : Triangle(a, b, c));
  });
  return found;
}
void VisitTriangles(const Solid& mesh, const Bounds& box, Vec3 origin, FunctionRef<void(const Solid& triangle)> visit) {
  AnyTriangle(mesh, box, origin, [&](const Solid& triangle) {
    visit(triangle);
    return false;
  });
}

std::optional<SurfaceHit> SweepHit(const Solid& moving, Vec3 direction, float length, const Solid& solid) {
  const Vec3 origin = moving.At.Position;
  Solid mover = moving, target = solid;
  mover.At.Position = {};
  target.At.Position -= origin;
  Bounds around = mover.Box(), swept = around.With({around.Min + direction * length, around.Max + direction * length});
  if (!swept.Touches(target.Box())) return std::nullopt;
  Advance nearest;
  auto advance = [&](const Solid& part) {
    if (nearest.What == Advance::StartsInside) return;
    Advance found = AdvanceTo(mover, direction, nearest.What == Advance::Hits ? nearest.Hit.Distance : length, part);
    if (found.What != Advance::Misses) nearest = found;
  };
  if (solid.IsConvex())
    advance(target);
  else
    VisitTriangles(target, swept, {}, [&](const Solid& triangle) {
      if (Dot(Front(triangle), direction) < 0 && swept.Touches(triangle.Box())) advance(triangle);
    });
  if (nearest.What != Advance::Hits) return std::nullopt;
  nearest.Hit.Point += origin;
  return nearest.Hit;
}

std::optional<SurfaceHit> BlockingHit(const Solid& moving, Vec3 direction, float length, const Solid& solid) {
  Advance found = AdvanceTo(moving, direction, length, solid, true);
  if (found.What != Advance::Hits) return std::nullopt;
  return found.Hit;
}

bool Touch(const Solid& a, const Solid& b) {
  if (!a.IsConvex()) return b.IsConvex() && Touch(b, a);
  if (b.IsConvex()) return GapBetween(a, b, 0).Distance <= 0;
  Solid near = a;
  near.At.Position = {};
  const Bounds box = near.Box(), around = a.Box();
  auto touches = [&](const Solid& triangle) {
    return box.Touches(triangle.Box()) && GapBetween(near, triangle, 0).Distance <= 0;
  };
  // Large volumes on open land mostly touch the ground near their middle, so looking there first is faster.
  return AnyTriangle(b, Bounds::Around(around.Center(), around.Size() * 0.1f), a.At.Position, touches) ||
         AnyTriangle(b, around, a.At.Position, touches);
}

Vec3 ClosestPoint(const Solid& solid, Vec3 point) {
  switch (solid.Is) {
    case Solid::Kind::Round: {
      Vec3 line = solid.Axes[1], middle = solid.At.Position;
      Vec3 onLine = ClosestOnLine(middle - line, middle + line, point);
      float distance = Distance(onLine, point);
      return distance <= solid.Radius ? point : onLine + (point - onLine) * (solid.Radius / distance);
    }
    case Solid::Kind::Box: {
      Vec3 inside = Inverse(solid.At.Rotation) * (point - solid.At.Position);
      Bounds box{-solid.Size, solid.Size};
      return box.Contains(inside) ? point : solid.At * box.Closest(inside);
    }
    case Solid::Kind::Hull: {
      Gap gap = GapBetween(Solid::Round(point, 0, 0), solid);
      return gap.IsDeep() ? point : gap.Point;
    }
    default: {
      Vec3 closest;
      float least = Infinity;
      VisitTriangles(solid, solid.Box(), point, [&](const Solid& triangle) {
        auto [a, b, c] = Corners(triangle);
        auto shares = ClosestToOrigin(a, b, c);
        Vec3 found = a * shares.A + b * shares.B + c * shares.C;
        if (float square = LengthSquared(found); square < least) {
          least = square;
          closest = found;
        }
      });
      return point + closest;
    }
  }
}

std::optional<Penetration> Penetrate(const Solid& a, const Solid& b) {
  if (a.IsConvex() && b.IsConvex()) return PenetrateConvex(a, b);
  if (!a.IsConvex()) {
    auto turned = b.IsConvex() ? Penetrate(b, a) : std::nullopt;
    if (turned) turned->Direction = -turned->Direction;
    return turned;
  }
  Solid near = a;
  near.At.Position = {};
  std::optional<Penetration> deepest;
  VisitTriangles(b, a.Box(), a.At.Position, [&](const Solid& triangle) {
    auto found = PenetrateConvex(near, triangle);
    if (found && (!deepest || found->Depth > deepest->Depth)) deepest = found;
  });
  return deepest;
}
