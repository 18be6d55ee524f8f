/*
 * Turns the triangles of solids into filled spans of a Recast heightfield. Both ways through Add
 * take their triangles from TrianglesOf, let EachColumn cut them along the cell borders, and end
 * in Fill, which converts heights to whole cells. A convex solid is first gathered in _columns, so
 * that a column gets one span from bottom to top; any other shape is filled triangle by triangle
 * and stays hollow. The corners of a triangle must turn so that Cross(b - a, c - a) points
 * outward, because the Y of that normal decides what can be walked on.
 */
#include "engine/navigation/ground_columns.hpp"

#include <recastnavigation/Recast.h>

namespace {
// A convex polygon: a triangle, or a part that Cut has made of it.
struct Polygon {
  static constexpr int Most = 12;  // a triangle that is cut on four sides has seven corners; rounding may add some
  Vec3 Corners[Most];
  int Count = 0;
  // Corners beyond the limit are dropped, which keeps the array from overflowing at the cost of a
  // slightly smaller polygon.
  void Add(Vec3 corner) {
    if (Count < Most) Corners[Count++] = corner;
  }
};

// Moves the part of `rest` that lies below `border` on the axis to `cut`.
template <float Vec3::* Axis> void Cut(Polygon& rest, float border, Polygon& cut) {
  Polygon beyond;
  cut.Count = 0;
  for (int i = 0; i < rest.Count; ++i) {
    Vec3 a = rest.Corners[i], b = rest.Corners[i + 1 < rest.Count ? i + 1 : 0];
    float toA = a.*Axis - border, toB = b.*Axis - border;
    // A corner exactly on the border goes to both parts, so that they meet without a gap.
    if (toA <= 0) cut.Add(a);
    if (toA >= 0) beyond.Add(a);
    // Only an edge that truly crosses gets a new corner, so the divisor can't be 0. From 2 to 5
    // with the border at 3, toA is -1 and toB is 2, which puts the corner at 1/3 of the edge.
    if ((toA < 0 && toB > 0) || (toA > 0 && toB < 0)) {
      Vec3 between = a + (b - a) * (toA / (toA - toB));
      cut.Add(between);
      beyond.Add(between);
    }
  }
  rest = beyond;
}

// Approximates a round solid by rings of corners around its line.
template <class F> void TrianglesOfRound(const Solid& solid, F visit) {
  constexpr int Sides = 8, Rings = 6;
  // The first three rings form the lower cap and the others the upper one. The two rings of height
  // 0 and full width lie 2 * Size.Y apart and bound the straight part between the caps.
  constexpr float Heights[Rings] = {-1, -0.7071f, 0, 0, 0.7071f, 1}, Widths[Rings] = {0, 0.7071f, 1, 1, 0.7071f, 0};
  Vec3 up = solid.At.Rotation * Vec3::Up, right = solid.At.Rotation * Vec3::Right, forward = Cross(right, up);
  auto corner = [&](int ring, int side) {
    float turn = 2 * Pi * float(side) / Sides, line = ring < Rings / 2 ? -solid.Size.Y : solid.Size.Y;
    return solid.At.Position + up * (line + Heights[ring] * solid.Radius) +
           (right * std::cos(turn) + forward * std::sin(turn)) * (Widths[ring] * solid.Radius);
  };
  for (int ring = 0; ring + 1 < Rings; ++ring)
    for (int side = 0; side < Sides; ++side) {
      Vec3 a = corner(ring, side), b = corner(ring, side + 1), c = corner(ring + 1, side),
           d = corner(ring + 1, side + 1);
      visit(a, c, b);
      visit(b, c, d);
    }
}

template <class F> void TrianglesOf(const Solid& solid, F visit) {
  if (solid.Is == Solid::Kind::Round) {
    TrianglesOfRound(solid, visit);
    return;
  }
  const Vec3 middle = solid.At.Position;
  if (solid.Is == Solid::Kind::Box) {
    for (int axis = 0; axis < 3; ++axis)
      for (float side : {-1.f, 1.f}) {
        // `v` changes sign with the side, which keeps the normals of opposite faces pointing
        // outward. With axes along x, y and z, the top has u = z and v = x, and Cross(z, x) is +y.
        Vec3 out = solid.Axes[axis] * side, u = solid.Axes[(axis + 1) % 3], v = solid.Axes[(axis + 2) % 3] * side;
        Vec3 a = middle + out - u - v, b = middle + out + u - v, c = middle + out + u + v, d = middle + out - u + v;
        visit(a, b, c);
        visit(a, c, d);
      }
    return;
  }
  // One or three negative sizes mirror the mesh and would turn its normals inward; swapping two
  // corners turns them back. Two negative sizes are just a half turn.
  const bool mirrored = solid.Size.X * solid.Size.Y * solid.Size.Z < 0;
  auto place = [&](Vec3 point) { return solid.At * (point * solid.Size); };
  for (size_t i = 0; i < solid.Mesh->TriangleCount(); ++i) {
    auto [a, b, c] = solid.Mesh->At(i);
    if (mirrored)
      visit(place(a), place(c), place(b));
    else
      visit(place(a), place(b), place(c));
  }
}
}  // namespace

// The Y of a unit normal is the cosine of the slope: for 45 degrees it must exceed about 0.707.
// The field is held by reference and must outlive this object.
GroundColumns::GroundColumns(rcHeightfield& field, float steepestSlope, unsigned char walkable)
    : _field(field),
      _origin{field.bmin[0], field.bmin[1], field.bmin[2]},
      _flattest(std::cos(ToRadians(steepestSlope))),
      _walkable(walkable) {}

void GroundColumns::Add(const NavPart::GroundPiece& piece) {
  if (piece.Shape.IsConvex())
    AddConvex(piece);
  else
    AddSurface(piece);
}

template <class F> void GroundColumns::EachColumn(Vec3 a, Vec3 b, Vec3 c, F visit) const {
  Polygon rest, row, cell;
  for (Vec3 corner : {a, b, c}) {
    // From here on x and z count cells, while heights stay in metres above the origin.
    Vec3 at = corner - _origin;
    rest.Add({at.X / _field.cs, at.Y, at.Z / _field.cs});
  }
  // The limits keep the conversion to int defined for far corners. -1 stands for anything before
  // the grid, which is cut off before the loops.
  auto cellOf = [](float at) { return int(std::floor(std::clamp(at, -1.f, 1e6f))); };
  auto reach = [&](const Polygon& polygon, float Vec3::* axis, int most) {
    float least = polygon.Corners[0].*axis, last = least;
    for (int i = 1; i < polygon.Count; ++i) {
      least = std::min(least, polygon.Corners[i].*axis);
      last = std::max(last, polygon.Corners[i].*axis);
    }
    return std::pair(cellOf(least), std::min(cellOf(last), most - 1));
  };
  auto [z, lastZ] = reach(rest, &Vec3::Z, _field.height);
  if (z < 0) {
    Cut<&Vec3::Z>(rest, 0, row);
    z = 0;
  }
  // Each cut takes the next strip off the front of `rest`, so rows must be visited in rising
  // order. A triangle from z 2.5 to 4.2 gives rows 2, 3 and 4.
  for (; z <= lastZ && rest.Count > 2; ++z) {
    Cut<&Vec3::Z>(rest, float(z + 1), row);
    if (row.Count < 3) continue;
    auto [x, lastX] = reach(row, &Vec3::X, _field.width);
    if (x < 0) {
      Cut<&Vec3::X>(row, 0, cell);
      x = 0;
    }
    for (; x <= lastX && row.Count > 2; ++x) {
      Cut<&Vec3::X>(row, float(x + 1), cell);
      if (cell.Count < 3) continue;
      // The piece is flat, so its lowest and highest points are among its corners.
      float low = cell.Corners[0].Y, high = low;
      for (int i = 1; i < cell.Count; ++i) {
        low = std::min(low, cell.Corners[i].Y);
        high = std::max(high, cell.Corners[i].Y);
      }
      visit(x, z, low, high);
    }
  }
}

void GroundColumns::Fill(int x, int z, const Column& column) {
  constexpr float Rounding = 0.05f;  // of a cell, so that 0.3 m are three cells of 0.1
  const float lowest = column.Low / _field.ch + Rounding, highest = column.High / _field.ch - Rounding;
  const float top = float((_field.bmax[1] - _field.bmin[1]) / _field.ch);
  // Must come before the clamps, which would otherwise lift a column below the field into its
  // lowest cell.
  if (highest < 0 || lowest > top) return;
  int low = std::clamp(int(std::floor(lowest)), 0, RC_SPAN_MAX_HEIGHT);
  // At least one cell high, so that a level triangle, whose Low equals its High, still leaves a
  // span.
  int high = std::clamp(int(std::ceil(highest)), low + 1, RC_SPAN_MAX_HEIGHT);
  rcContext context(false);
  rcAddSpan(&context, _field, x, z, static_cast<unsigned short>(low), static_cast<unsigned short>(high),
            column.IsWalkable ? _walkable : RC_NULL_AREA, 1);
}

void GroundColumns::AddSurface(const NavPart::GroundPiece& piece) {
  const Vec3 end{_field.bmax[0], _field.bmax[1], _field.bmax[2]};
  TrianglesOf(piece.Shape, [&](Vec3 a, Vec3 b, Vec3 c) {
    Vec3 least = Min(a, Min(b, c)), most = Max(a, Max(b, c));
    if (!Bounds{_origin, end}.Touches({least, most})) return;
    bool isWalkable = Normalized(Cross(b - a, c - a)).Y > _flattest;
    EachColumn(a, b, c, [&](int x, int z, float low, float high) { Fill(x, z, {low, high, isWalkable}); });
  });
}

// Fills each column from the solid's lowest to its highest point there, since nobody can walk inside of it.
void GroundColumns::AddConvex(const NavPart::GroundPiece& piece) {
  auto range = [&](float from, float to, float origin, int cells) {
    int first = std::clamp(int(std::floor((from - origin) / _field.cs)), 0, cells);
    return std::pair(first, std::clamp(int(std::floor((to - origin) / _field.cs)) + 1, first, cells));
  };
  auto [firstX, endX] = range(piece.Box.Min.X, piece.Box.Max.X, _origin.X, _field.width);
  auto [firstZ, endZ] = range(piece.Box.Min.Z, piece.Box.Max.Z, _origin.Z, _field.height);
  const int width = endX - firstX;
  // Low above High marks a column that no triangle has touched; the last loop skips these.
  _columns.assign(size_t(width) * size_t(endZ - firstZ), {Infinity, -Infinity, false});
  TrianglesOf(piece.Shape, [&](Vec3 a, Vec3 b, Vec3 c) {
    bool isWalkable = Normalized(Cross(b - a, c - a)).Y > _flattest;
    EachColumn(a, b, c, [&](int x, int z, float low, float high) {
      if (x < firstX || x >= endX || z < firstZ || z >= endZ) return;  // possible through rounding
      auto& column = _columns[size_t(z - firstZ) * size_t(width) + size_t(x - firstX)];
      column.Low = std::min(column.Low, low);
      // The order of these lines matters, as they compare with the old High. A clearly higher
      // surface discards the earlier verdict, and one within a millimetre can only add to it: a
      // wall that ends at 1 m leaves false, then the roof at 1 m makes it true.
      if (high > column.High + 0.001f) column.IsWalkable = false;
      if (high > column.High - 0.001f) column.IsWalkable |= isWalkable;
      column.High = std::max(column.High, high);
    });
  });
  for (int z = firstZ; z < endZ; ++z)
    for (int x = firstX; x < endX; ++x)
      if (auto& column = _columns[size_t(z - firstZ) * size_t(width) + size_t(x - firstX)]; column.Low <= column.High)
        Fill(x, z, column);
}
