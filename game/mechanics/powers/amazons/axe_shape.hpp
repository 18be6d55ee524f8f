// Finds an axe's edge, centre of mass and thickness from the colliders of its model.
#pragma once
#include <vector>

#include "engine/physics/collider.hpp"

class AxeShape {
 public:
  AxeShape() = default;
  AxeShape(const Transform& model, Vec3 bladeSide);  // `bladeSide`: where the edge is, in model space

  std::span<const Ref<Collider>> Colliders() const { return _colliders; }
  bool HasBlade() const { return bool(_blade); }
  // Whether the axe has hit with its edge. `part` is the axe's collider that hit; `point` is in world space.
  bool IsBladeContact(Ref<const Collider> part, Vec3 point) const;

  // In world space.
  Vec3 EdgePoint() const;
  Vec3 CentreOfMass() const;
  Vec3 FlatSide() const { return _model->Right(); }  // the normal of a flat side
  float Thickness() const;                           // from one flat side to the other

 private:
  float AlongBladeSide(Vec3 point) const { return Dot(_model->ToLocal(point), _bladeSide); }

  Ref<const Transform> _model;
  Vec3 _bladeSide;
  std::vector<Ref<Collider>> _colliders;
  Ref<const Collider> _blade;   // the collider that lies farthest towards _bladeSide
  float _edgeFrom = -Infinity;  // the blade's middle along _bladeSide: only touches beyond it are touches of the edge
};
