// A mesh that is prepared for physics, once for all colliders that use it.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/math/bounds.hpp"

class btBvhTriangleMeshShape;

class CollisionMesh : public std::enable_shared_from_this<CollisionMesh> {
 public:
  // Throws std::invalid_argument for a convex mesh without volume, and for any other mesh without triangles.
  CollisionMesh(std::span<const Vec3> points, std::span<const uint32_t> corners, bool convex);
  ~CollisionMesh();

  bool IsConvex() const { return !_tree; }
  const Bounds& Box() const { return _box; }
  std::span<const Vec3> Points() const { return _points; }
  struct Triangle {
    Vec3 A, B, C;  // in clockwise order, seen from the front
  };
  size_t TriangleCount() const { return _corners.size() / 3; }
  Triangle At(size_t triangle) const {
    const uint32_t* corner = &_corners[triangle * 3];
    return {_points[corner[0]], _points[corner[1]], _points[corner[2]]};
  }

  // These visit the triangles that may touch a box, or a line. In() is only for meshes that aren't convex.
  void In(const Bounds& box, FunctionRef<void(const Triangle&)> visit) const;
  void Along(Vec3 from, Vec3 to, FunctionRef<void(const Triangle&)> visit) const;

  btBvhTriangleMeshShape& Tree() const { return *_tree; }

 private:
  void MakeHull();
  void MakeTree();
  struct Tree;
  std::vector<Vec3> _points;
  std::vector<uint32_t> _corners;
  Bounds _box;
  std::unique_ptr<class btTriangleIndexVertexArray> _lists;
  std::unique_ptr<btBvhTriangleMeshShape> _tree;
};
