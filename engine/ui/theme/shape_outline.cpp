/*
 * Computes closed lines parallel to the edge of a rectangle with shaped corners. The constructor
 * limits the radius and fixes the number of points for a corner; At then asks CornerPoint for one
 * corner at a given inset and mirrors it to the other three. Since that number doesn't depend on
 * the inset, lines at different distances can be joined point by point.
 */
#include "engine/ui/theme/shape_outline.hpp"

namespace {
int PointsOf(Corner corner, float radius) {
  switch (corner) {
    case Corner::Square:
    case Corner::Cut: return 2;
    case Corner::Step: return 3;
    default: return std::clamp(int(std::sqrt(radius) * 1.9f) + 2, 4, 24);
  }
}
}  // namespace

ShapeOutline::ShapeOutline(const Rect& area, Corner corner, float radius)
    : _area(area),
      _corner(corner),
      _radius(std::clamp(radius, 0.f, std::max(std::min(area.Width(), area.Height()) / 2, 0.f))) {
  // Without a radius the other shapes are plain squares. Round stays, because its lines outside
  // the edge still have arcs: an inset of -2 gives a radius of 2.
  if (_radius <= 0 && corner != Corner::Round) _corner = Corner::Square;
  _points = PointsOf(_corner, _radius);
}

// `way` leads from the vertical edge, 0, to the horizontal one, 1.
Vec2 ShapeOutline::CornerPoint(float inset, float way) const {
  const float d = inset;
  switch (_corner) {
    case Corner::Square: return {d, d};
    case Corner::Round: {
      const float radius = std::max(_radius - d, 0.f), center = d + radius, angle = way * Pi / 2;
      return {center - radius * std::cos(angle), center - radius * std::sin(angle)};
    }
    case Corner::Cut: {
      // The slanted side has to move inwards by d as well, so it shortens by about 0.59 d: a
      // radius of 10 at an inset of 2 leaves 8.83.
      const float side = std::max(_radius - d * (2 - std::numbers::sqrt2_v<float>), 0.f);
      return {d + side * way, d + side * (1 - way)};
    }
    case Corner::Scoop: {  // an arc whose centre is the corner
      // The arc grows with the inset and starts at the angle where it meets the straight edge,
      // whose distance is d.
      const float radius = std::max(_radius + d, 0.01f), start = std::asin(Clamp01(d / radius));
      const float angle = Lerp(start, Pi / 2 - start, way);
      return {way == 0 ? d : radius * std::sin(angle), way == 1 ? d : radius * std::cos(angle)};
    }
    case Corner::Step: return {way == 0 ? d : d + _radius, way == 1 ? d : d + _radius};
  }
  return {};
}

void ShapeOutline::At(float inset, std::vector<Vec2>& line) const {
  line.resize(size_t(Count()));
  // Two of the corners are filled backwards, since mirroring once reverses the direction; this
  // keeps the whole line clockwise.
  for (int i = 0; i < _points; ++i) {
    const Vec2 in = CornerPoint(inset, float(i) / float(_points - 1));
    line[size_t(i)] = {_area.Min.X + in.X, _area.Max.Y - in.Y};
    line[size_t(2 * _points - 1 - i)] = {_area.Max.X - in.X, _area.Max.Y - in.Y};
    line[size_t(2 * _points + i)] = {_area.Max.X - in.X, _area.Min.Y + in.Y};
    line[size_t(4 * _points - 1 - i)] = {_area.Min.X + in.X, _area.Min.Y + in.Y};
  }
}
