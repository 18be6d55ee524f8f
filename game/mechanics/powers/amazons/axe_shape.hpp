// Where an axe has its edge, its weight and its flat sides, read off the colliders of its model.
#pragma once
#include <vector>

#include "engine/physics/collider.hpp"

class AxeShape {
 public:
  AxeShape() = default;
  AxeShape(const Transform& model, Vec3 bladeSide);  // where the edge is, in the model's space

  std::span<const Ref<Collider>> Colliders() const { return _colliders; }
  bool HasBlade() const { return bool(_blade); }
  bool IsBladeContact(Ref<const Collider> part, Vec3 point) const;  // of a touch in the world

  // In the world.
  Vec3 EdgePoint() const;
  Vec3 CentreOfMass() const;
  Vec3 FlatSide() const { return _model->Right(); }  // which way it looks
  float Thickness() const;                           // from one flat side to the other

 private:
  float AlongBladeSide(Vec3 point) const { return Dot(_model->ToLocal(point), _bladeSide); }

  Ref<const Transform> _model;
  Vec3 _bladeSide;
  std::vector<Ref<Collider>> _colliders;
  Ref<const Collider> _blade;   // the one that lies farthest on that side
  float _edgeFrom = -Infinity;  // from its middle outwards all is edge
};
