/*
 * Turns the points and corners of a mesh into data for collision tests, all of it in the
 * constructor. A convex mesh is replaced by its hull, which is made again from fewer points if it
 * has too many. Any other mesh keeps its triangles and gets a Bullet tree to search them. Along
 * uses that tree if there is one, and otherwise goes through all triangles.
 */
#include "engine/physics/collision_mesh.hpp"

#include <stdexcept>

#include "engine/physics/bullet.hpp"
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <LinearMath/btConvexHullComputer.h>
#pragma clang diagnostic pop

namespace {
constexpr size_t MostHullPoints = 64;  // each costs time whenever a distance is measured

// Sorting brings equal points together, since std::unique only removes neighbours. It also changes
// the order, so indices into the given points don't fit the result.
std::vector<Vec3> Distinct(std::span<const Vec3> points) {
  std::vector<Vec3> all(points.begin(), points.end());
  auto before = [](Vec3 a, Vec3 b) { return std::tie(a.X, a.Y, a.Z) < std::tie(b.X, b.Y, b.Z); };
  std::ranges::sort(all, before);
  all.erase(std::unique(all.begin(), all.end()), all.end());
  return all;
}

// The outermost points in directions that are spread evenly.
std::vector<Vec3> Outermost(std::span<const Vec3> points) {
  std::vector<Vec3> found;
  for (size_t i = 0; i < MostHullPoints; ++i) {
    // The heights go in equal steps from 63/64 down to -63/64. Equal steps of height cut a sphere
    // into bands of equal area.
    float height = 1 - (2 * float(i) + 1) / MostHullPoints, width = std::sqrt(1 - height * height);
    float turn = float(i) * Pi * (3 - std::sqrt(5.f));
    Vec3 direction{std::cos(turn) * width, height, std::sin(turn) * width};
    found.push_back(*std::ranges::max_element(points, {}, [&](Vec3 p) { return Dot(p, direction); }));
  }
  return Distinct(found);
}
}  // namespace

CollisionMesh::CollisionMesh(std::span<const Vec3> points, std::span<const uint32_t> corners, bool convex) {
  _box = Bounds::Nothing();
  for (Vec3 point : points) {
    // This must come before Distinct, because a NaN breaks the order that sorting relies on.
    if (!IsFinite(point)) throw std::invalid_argument("a mesh with points that are no numbers");
    _box = _box.With(point);
  }
  if (convex) {
    _points = Distinct(points);
    MakeHull();
    // What counts is the hull: a mesh of 1000 points whose hull has 40 keeps all 40.
    if (_points.size() > MostHullPoints) {
      _points = Outermost(_points);
      MakeHull();
    }
  } else {
    _points.assign(points.begin(), points.end());
    _corners.assign(corners.begin(), corners.end());
    if (_corners.empty() || _corners.size() % 3) throw std::invalid_argument("a mesh without triangles");
    // At() reads points by these indices without a check. With 8 points, 7 is the highest valid
    // index.
    if (std::ranges::max(_corners) >= _points.size())
      throw std::invalid_argument("a mesh with triangles between points that it doesn't have");
    MakeTree();
  }
}
CollisionMesh::~CollisionMesh() = default;

void CollisionMesh::MakeHull() {
  btConvexHullComputer hull;
  hull.compute(&_points.data()->X, int(sizeof(Vec3)), int(_points.size()), 0, 0);
  if (hull.faces.size() < 4) throw std::invalid_argument("a convex mesh without volume");
  _points.clear();
  _corners.clear();
  for (int i = 0; i < hull.vertices.size(); ++i) _points.push_back(FromBullet(hull.vertices[i]));
  for (int i = 0; i < hull.faces.size(); ++i) {
    const auto* first = &hull.edges[hull.faces[i]];
    auto a = uint32_t(first->getSourceVertex());
    // Cuts the face into a fan of triangles around its first corner: corners 0, 1, 2, 3 give 0 1 2
    // and 0 2 3. The loop ends at the edge that leads back to the first corner.
    for (auto* edge = first->getNextEdgeOfFace(); edge->getTargetVertex() != int(a); edge = edge->getNextEdgeOfFace())
      _corners.insert(_corners.end(), {a, uint32_t(edge->getSourceVertex()), uint32_t(edge->getTargetVertex())});
  }
  // Makes all triangles face away from the middle of the box, whatever their order of corners in Bullet is.
  Vec3 middle = _box.Center();
  for (size_t i = 0; i < _corners.size(); i += 3) {
    auto [a, b, c] = At(i / 3);
    if (Dot(Cross(b - a, c - a), a - middle) < 0) std::swap(_corners[i + 1], _corners[i + 2]);
  }
}

void CollisionMesh::MakeTree() {
  // Bullet reads both vectors in place, so they must neither change nor be reallocated while the
  // tree exists.
  _lists = std::make_unique<btTriangleIndexVertexArray>(int(TriangleCount()), reinterpret_cast<int*>(_corners.data()),
                                                        int(3 * sizeof(uint32_t)), int(_points.size()),
                                                        &_points.data()->X, int(sizeof(Vec3)));
  _tree = std::make_unique<btBvhTriangleMeshShape>(_lists.get(), true);
}

namespace {
struct Visitor final : btNodeOverlapCallback {
  const CollisionMesh& Mesh;
  FunctionRef<void(const CollisionMesh::Triangle&)> Visit;
  Visitor(const CollisionMesh& mesh, FunctionRef<void(const CollisionMesh::Triangle&)> visit)
      : Mesh(mesh), Visit(visit) {}
  void processNode(int, int triangle) override { Visit(Mesh.At(size_t(triangle))); }
};
}  // namespace

void CollisionMesh::In(const Bounds& box, FunctionRef<void(const Triangle&)> visit) const {
  // Bullet clamps a query to the box of its tree, so a box outside could otherwise find triangles
  // at the border.
  if (!box.Touches(_box)) return;
  Visitor visitor(*this, visit);
  _tree->getOptimizedBvh()->reportAabbOverlappingNodex(&visitor, ToBullet(box.Min), ToBullet(box.Max));
}

void CollisionMesh::Along(Vec3 from, Vec3 to, FunctionRef<void(const Triangle&)> visit) const {
  Visitor visitor(*this, visit);
  if (_tree) {
    _tree->getOptimizedBvh()->reportRayOverlappingNodex(&visitor, ToBullet(from), ToBullet(to));
    return;
  }
  for (size_t i = 0; i < TriangleCount(); ++i) visit(At(i));
}
