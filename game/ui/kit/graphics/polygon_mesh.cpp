/*
 * Fills an outline with triangles that refer to shared vertices by index, then refines them.
 * Triangulate copies the points in order, so vertex i is outline point i, and each split appends
 * one vertex together with its IsBoundary entry. AutoSubdivideTriangles comes before RelaxMesh,
 * which moves only the inner vertices that splitting has made. Subdivided comes last, because it
 * returns a separate mesh without the IsBoundary entries that RelaxMesh reads.
 */
#include "game/ui/kit/graphics/polygon_mesh.hpp"

#include <numeric>

#include "game/core/collection_extensions.hpp"

using PolygonGeometry::Outline;

namespace {
// The rest of the outline during the triangulation, which cuts off one ear after another.
struct Rest {
  std::vector<Vec2> Corners;
  // Numbers[i] is the index in the mesh of Corners[i]. Both lists are reversed and shortened
  // together, so the triangles refer to the original order of the points.
  std::vector<uint32_t> Numbers;

  size_t After(size_t i) const { return i + 1 < Corners.size() ? i + 1 : 0; }
  void Drop(size_t i) {
    Corners.erase(Corners.begin() + ptrdiff_t(i));
    Numbers.erase(Numbers.begin() + ptrdiff_t(i));
  }

  // Returns whether the corner is convex and no other corner lies in the triangle that it makes with its neighbours.
  // Nearly all other corners are far away, so they are tested with the bounding box first.
  bool IsEar(size_t before, size_t corner, size_t after) const {
    const Vec2 a = Corners[before], b = Corners[corner], c = Corners[after];
    // Twice the signed area of the triangle. Zero or less means a straight or reflex corner, which
    // holds only because Triangulate has put the corners in counter-clockwise order.
    if ((b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X) <= 0) return false;
    const auto [left, right] = std::minmax({a.X, b.X, c.X});
    const auto [bottom, top] = std::minmax({a.Y, b.Y, c.Y});
    for (size_t i = 0; i < Corners.size(); ++i) {
      const Vec2 p = Corners[i];
      if (p.X < left || p.X > right || p.Y < bottom || p.Y > top) continue;
      // The three corners themselves are left out, since InsideTriangle counts the edges as inside
      // and would reject every ear.
      if (i != before && i != corner && i != after && PolygonGeometry::InsideTriangle(a, b, c, p)) return false;
    }
    return true;
  }
};
}  // namespace

PolygonMesh PolygonMesh::Triangulate(Outline points) {
  PolygonMesh mesh{{points.begin(), points.end()}, {}, std::vector<bool>(points.size(), true)};
  if (points.size() < 3) return mesh;
  Rest rest{mesh.Vertices, std::vector<uint32_t>(points.size())};
  std::iota(rest.Numbers.begin(), rest.Numbers.end(), 0u);
  if (PolygonGeometry::Area(points) <= 0) {
    std::ranges::reverse(rest.Corners);
    std::ranges::reverse(rest.Numbers);
  }

  for (size_t v = points.size() - 1, attempts = 2 * points.size(); rest.Corners.size() > 2;) {
    // The count starts again after each ear. If two full rounds find none, the loop ends here
    // instead of running forever.
    if (attempts-- == 0) return mesh;
    // After a drop, v already stands for the corner that followed the dropped one. It is past the
    // end if the last corner was dropped, and then starts again at 0.
    const size_t u = v < rest.Corners.size() ? v : 0;
    v = rest.After(u);
    const size_t w = rest.After(v);
    if (!rest.IsEar(u, v, w)) continue;
    mesh.Triangles.push_back({rest.Numbers[u], rest.Numbers[v], rest.Numbers[w]});
    rest.Drop(v);
    attempts = 2 * rest.Corners.size();
  }
  std::ranges::reverse(mesh.Triangles);
  // The ears were found counter-clockwise, so this turns them clockwise: {3, 0, 1} becomes {1, 0,
  // 3}.
  for (Triangle& triangle : mesh.Triangles) std::ranges::reverse(triangle);
  return mesh;
}

void PolygonMesh::AutoSubdivideTriangles(float maxEdge) {
  // The triangles before `next` are done. Splitting an edge removes none of them: the neighbour has the same long edge,
  // so it isn't done either.
  size_t next = 0;
  for (int splits = 0; splits < MostSplits && next < Triangles.size();) {
    // A copy, because SplitEdge erases this triangle from the list. The next one then moves into
    // its slot, so `next` stays the same after a split.
    const Triangle corners = Triangles[next];
    std::array<float, 3> squares;
    for (size_t i = 0; i < 3; ++i) squares[i] = LengthSquared(Vertices[corners[i]] - Vertices[corners[(i + 1) % 3]]);
    const size_t longest = size_t(std::ranges::max_element(squares) - squares.begin());
    if (squares[longest] <= maxEdge * maxEdge) {
      ++next;
      continue;
    }
    // Edge i runs from corner i to corner i + 1. If edge 2 is the longest, it goes from corner 2
    // to corner 0, and corner 1 is opposite.
    SplitEdge(next, corners[longest], corners[(longest + 1) % 3], corners[(longest + 2) % 3]);
    ++splits;
  }
}

void PolygonMesh::SplitEdge(size_t triangle, uint32_t from, uint32_t to, uint32_t opposite) {
  const auto middle = uint32_t(Vertices.size());
  Vertices.push_back((Vertices[from] + Vertices[to]) * 0.5f);
  // Erased before the search below, which would otherwise find this triangle as its own neighbour.
  Triangles.erase(Triangles.begin() + ptrdiff_t(triangle));

  const auto neighbour = std::ranges::find_if(
      Triangles, [&](const Triangle& other) { return Contains(other, from) && Contains(other, to); });
  std::optional<uint32_t> beyond;
  if (neighbour != Triangles.end()) {
    beyond = *std::ranges::find_if(*neighbour, [&](uint32_t corner) { return corner != from && corner != to; });
    Triangles.erase(neighbour);
  }
  Triangles.insert(Triangles.end(), {{from, middle, opposite}, {middle, to, opposite}});
  // The neighbour is split at the same middle, so that no vertex is left halfway along an unsplit
  // edge. It runs along the shared edge from `to` to `from`, and its halves keep that direction.
  if (beyond) Triangles.insert(Triangles.end(), {{to, middle, *beyond}, {middle, from, *beyond}});
  // An edge with no second triangle is taken as part of the outline, so RelaxMesh will leave its
  // middle in place.
  IsBoundary.push_back(!beyond);
}

void PolygonMesh::RelaxMesh(Outline outline, int iterations, float strength) {
  if (strength <= 0) return;
  std::vector<std::vector<uint32_t>> neighbours(Vertices.size());
  for (const Triangle& triangle : Triangles)
    for (uint32_t corner : triangle)
      for (uint32_t other : triangle)
        if (other != corner) AddUnique(neighbours[corner], other);

  for (int pass = 0; pass < iterations; ++pass) {
    // Each pass reads the positions from before it, so the result doesn't depend on the order of
    // the vertices.
    const std::vector<Vec2> before = Vertices;
    for (size_t i = 0; i < before.size(); ++i) {
      if (IsBoundary[i] || neighbours[i].empty()) continue;
      Vec2 sum;
      for (uint32_t other : neighbours[i]) sum += before[other];
      const Vec2 candidate = Lerp(before[i], sum / float(neighbours[i].size()), strength);
      // In a concave outline the middle of the neighbours can lie outside. The vertex then keeps
      // its position for this pass.
      if (PolygonGeometry::IsPointInsidePolygon(candidate, outline)) Vertices[i] = candidate;
    }
  }
}

PolygonMesh PolygonMesh::Subdivided(int depth) const {
  PolygonMesh fine;
  for (auto [a, b, c] : Triangles) fine.SubdivideTriangle(Vertices[a], Vertices[b], Vertices[c], depth);
  return fine;
}

void PolygonMesh::SubdivideTriangle(Vec2 a, Vec2 b, Vec2 c, int depth) {
  if (depth <= 0) {
    const auto first = uint32_t(Vertices.size());
    Vertices.insert(Vertices.end(), {a, b, c});
    Triangles.push_back({first, first + 1, first + 2});
    return;
  }
  // The middles of the edges give three triangles at the corners and one in the centre, all with
  // the direction of the original. Depth 3 makes 64 triangles with 192 vertices.
  const Vec2 ab = (a + b) * 0.5f, bc = (b + c) * 0.5f, ca = (c + a) * 0.5f;
  SubdivideTriangle(a, ab, ca, depth - 1);
  SubdivideTriangle(ab, b, bc, depth - 1);
  SubdivideTriangle(ca, bc, c, depth - 1);
  SubdivideTriangle(ab, bc, ca, depth - 1);
}
