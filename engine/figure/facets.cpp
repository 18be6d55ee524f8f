#include "engine/figure/facets.hpp"

#include <array>

namespace {
constexpr float LooksUp = 0.6f, LooksDown = -0.35f;

// The corners of a ring, one unit wide and deep (less deep if `sides` is odd), with a flat side to the front.
std::vector<Vec2> Outline(int sides) {
  std::vector<Vec2> corners;
  Vec2 most;
  for (int i = 0; i < sides; ++i) {
    const float angle = (float(i) + 0.5f) / float(sides) * 2 * Pi;
    const Vec2 corner = corners.emplace_back(std::sin(angle), std::cos(angle));
    most = {std::max(most.X, std::abs(corner.X)), std::max(most.Y, std::abs(corner.Y))};
  }
  for (Vec2& corner : corners) corner = corner / (most * 2);
  return corners;
}

// The normal's length is twice the face's area.
Vec3 NormalOf(std::span<const FacetPoint> corners) {
  Vec3 normal;
  for (size_t i = 2; i < corners.size(); ++i)
    normal += Cross(corners[i - 1].At - corners[0].At, corners[i].At - corners[0].At);
  return normal;
}
}  // namespace

Facets::Facets(MeshBuilder& builder, std::span<const FacetPoint> points, float shade)
    : _builder(builder), _points(points), _shade(shade) {
  for (const FacetPoint& point : points) {
    _low = std::min(_low, point.At.Y - point.Size.Y / 2);
    _high = std::max(_high, point.At.Y + point.Size.Y / 2);
  }
}

void Facets::Face(std::span<const FacetPoint> corners, Vec3 outwards, Color32 paint) {
  Vec3 normal = NormalOf(corners);
  if (LengthSquared(normal) < 1e-14f) return;
  normal = normal * (Dot(normal, outwards) < 0 ? -1 : 1) / Length(normal);
  if (Over && normal.Y > LooksUp) paint = *Over;
  if (Under && normal.Y < LooksDown) paint = *Under;

  uint32_t last = 0;
  for (const FacetPoint& corner : corners) {
    const float depth = _high > _low ? Clamp01((_high - corner.At.Y) / (_high - _low)) : 0;
    paint.A = uint8_t(255 * (1 - _shade * depth * depth));
    last = _builder.PlacedVertex(corner.At, normal, paint, corner.Bone);
  }
  const uint32_t first = last + 1 - uint32_t(corners.size());
  for (uint32_t i = first + 1; i < last; ++i) _builder.Face(first, i, i + 1);
}

// The average of the tube's directions before and after the ring.
Vec3 Facets::WayAt(size_t ring) const {
  const Vec3 here = _points[ring].At;
  return Normalized(Normalized(here - _points[ring > 0 ? ring - 1 : 0].At) +
                    Normalized(_points[std::min(ring + 1, _points.size() - 1)].At - here));
}

void Facets::Tube(int sides, Vec3 right, Vec3 forward, std::optional<Vec3> axis) {
  if (_points.size() < 2) return;
  const std::vector<Vec2> outline = Outline(std::max(sides, 3));
  const Vec3 whole = _points.back().At - _points.front().At;
  if (axis) axis = Normalized(*axis) * (Dot(*axis, whole) < 0 ? -1 : 1);
  Vec3 way = axis.value_or(WayAt(0));
  Vec3 wide = std::abs(Dot(way, right)) > 0.8f ? forward : right;
  Vec3 deep = forward + Cross(forward, right);  // this first value only decides which side is the front

  std::vector<FacetPoint> before, ring;
  for (size_t i = 0; i < _points.size(); ++i) {
    const FacetPoint& middle = _points[i];
    if (!axis && WayAt(i) != Vec3::Zero) way = WayAt(i);
    wide = Normalized(ProjectOnPlane(wide, way));  // carried on from ring to ring, so that the tube never twists
    deep = Cross(wide, way) * (Dot(Cross(wide, way), deep) < 0 ? -1 : 1);
    ring.clear();
    for (Vec2 corner : outline)
      ring.push_back({middle.At + wide * (corner.X * middle.Size.X) + deep * (corner.Y * middle.Size.Y), middle.Bone});

    if (i == 0) Face(ring, -way, middle.Paint);
    for (size_t k = 0; k < before.size(); ++k) {
      const size_t next = (k + 1) % ring.size();
      const std::array corners{before[k], before[next], ring[next], ring[k]};
      // All faces have the same winding order, so the ring's orientation says which side is outside, even at a ledge.
      const float turn = Dot(Cross(wide, deep), way) > 0 ? -1 : 1;
      Face(corners, NormalOf(corners) * turn, _points[i - 1].Paint);
    }
    if (i + 1 == _points.size()) Face(ring, way, middle.Paint);
    std::swap(before, ring);
  }
}

void Facets::BothSides(std::span<const FacetPoint> corners) {
  Face(corners, NormalOf(corners), corners[0].Paint);
  Face(corners, -NormalOf(corners), corners[0].Paint);
}

void Facets::Sheet(int across) {
  if (across < 2) {
    for (size_t i = 2; i < _points.size(); ++i) BothSides(std::array{_points[i - 1], _points[i], _points[0]});
    return;
  }
  const size_t row = size_t(across);
  for (size_t i = 0; i + row + 1 < _points.size(); ++i)
    if ((i + 1) % row != 0) BothSides(std::array{_points[i], _points[i + 1], _points[i + row + 1], _points[i + row]});
}
