// Colliders of simple shapes. They scale with their object: a box along each axis, a sphere by the largest scale, a
// capsule along its axis and by the larger scale across it.
#pragma once
#include "engine/physics/collider.hpp"

class BoxCollider : public Collider {
 public:
  Vec3 Center() const { return _center; }
  Vec3 Size() const { return _size; }
  void SetCenter(Vec3 center) {
    _center = center;
    Reshape();
  }
  void SetSize(Vec3 size) {
    _size = size;
    Reshape();
  }
  void Describe(Fields& f) override;

 private:
  Solid MakeSolid(Vec3 scale) const override;
  Vec3 _center, _size = Vec3::One;
};

class SphereCollider : public Collider {
 public:
  Vec3 Center() const { return _center; }
  float Radius() const { return _radius; }
  void SetCenter(Vec3 center) {
    _center = center;
    Reshape();
  }
  void SetRadius(float radius) {
    _radius = radius;
    Reshape();
  }
  void Describe(Fields& f) override;

 private:
  Solid MakeSolid(Vec3 scale) const override;
  Vec3 _center;
  float _radius = 0.5f;
};

enum class CapsuleAxis : uint8_t { X, Y, Z };

class CapsuleCollider : public Collider {
 public:
  Vec3 Center() const { return _center; }
  float Radius() const { return _radius; }
  float Height() const { return _height; }  // with both round ends
  CapsuleAxis Direction() const { return _direction; }
  void SetCenter(Vec3 center) {
    _center = center;
    Reshape();
  }
  void SetRadius(float radius) {
    _radius = radius;
    Reshape();
  }
  void SetHeight(float height) {
    _height = height;
    Reshape();
  }
  void SetDirection(CapsuleAxis direction) {
    _direction = direction;
    Reshape();
  }
  void Describe(Fields& f) override;

 private:
  Solid MakeSolid(Vec3 scale) const override;
  Vec3 _center;
  float _radius = 0.5f, _height = 2;
  CapsuleAxis _direction = CapsuleAxis::Y;
};
