// A collider with the shape of a mesh: of its surface, or, if it is convex, of the solid that just holds all its
// points.
//
// Only convex ones can be triggers or parts of bodies that forces move.
#pragma once
#include "engine/physics/collider.hpp"

class Mesh;
class CollisionMesh;

class MeshCollider : public Collider {
 public:
  MeshCollider();
  ~MeshCollider() override;
  Ptr<Mesh> Shape() const;
  void SetShape(Ptr<Mesh> mesh);
  bool IsConvex() const { return _isConvex; }
  void SetConvex(bool isConvex) { _isConvex = isConvex, Reshape(); }
  void Describe(Fields& f) override;

 private:
  Solid MakeSolid(Vec3 scale) const override;
  Ptr<Mesh> _mesh;
  mutable std::shared_ptr<const CollisionMesh> _prepared;
  bool _isConvex = false;
};
