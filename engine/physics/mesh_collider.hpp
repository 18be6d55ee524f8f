// A collider in the shape of a mesh: its surface, or, if it is convex, the solid that just holds all its points.
//
// Only convex ones can be triggers or parts of bodies that forces move.
#pragma once
#include "engine/physics/collider.hpp"
#include "engine/render/mesh.hpp"

class CollisionMesh;

class MeshCollider : public Collider {
 public:
  Ptr<Mesh> Shape() const { return _mesh; }
  // What is made of a large mesh takes some milliseconds: a worker can do it ahead.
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
  mutable std::shared_ptr<const CollisionMesh> _prepared;  // as it is now, while anyone needs it
  bool _isConvex = false;
};
