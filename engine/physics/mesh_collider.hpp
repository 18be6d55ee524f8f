// A collider in the shape of a mesh: its surface or, if the collider is convex, its convex hull.
//
// Only convex mesh colliders can be triggers or parts of bodies that forces move.
#pragma once
#include "engine/physics/collider.hpp"
#include "engine/render/mesh.hpp"

class CollisionMesh;

class MeshCollider : public Collider {
 public:
  Ptr<Mesh> Shape() const { return _mesh; }
  // Preparing a large mesh takes some milliseconds: a worker can do it ahead.
  void SetShape(Ptr<Mesh> mesh, std::shared_ptr<const CollisionMesh> madeAhead = nullptr);
  bool IsConvex() const { return _isConvex; }
  void SetConvex(bool isConvex) {
    _isConvex = isConvex;
    Reshape();
  }
  void Describe(Fields& f) override;

 private:
  Solid MakeSolid(Vec3 scale) const override;
  Ptr<Mesh> _mesh;
  mutable std::shared_ptr<const CollisionMesh> _prepared;  // kept alive for the solids that point to it
  bool _isConvex = false;
};
