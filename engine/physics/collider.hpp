// Makes an object solid, or a trigger that notices what is inside.
//
// A collider moves with its object. With a RigidBody on its object or above it is a part of that body. When two
// colliders begin or cease to touch, callbacks run on the components of their objects and of their bodies' objects,
// even on disabled ones. There are no callbacks between colliders of one body, nor between pieces of scenery: colliders
// that were switched on together, have never moved since, and are neither controllers nor parts of a body. Two solid
// colliders cause callbacks only if forces move one of them, and never with a CharacterController. A collider that is
// switched off or destroyed while it touches something causes no exit callback, and enters anew when it is switched on
// again.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/physics/shape.hpp"
#include "engine/scene/scene_object.hpp"

class RigidBody;
struct ColliderInWorld;
struct Solid;

struct CastHit {
  Ref<class Collider> Collider;
  Vec3 Point, Normal;  // on the collider's surface, unless a sweep overlaps it from the start
  float Distance = 0;  // along the cast
};

class Collider : public Component {
 public:
  ~Collider() override;

  bool IsTrigger() const { return _isTrigger; }
  void SetTrigger(bool isTrigger);

  // For this collider alone: layers that it collides with in addition to those of the project's settings, and layers
  // that it never collides with. Queries ignore both.
  LayerMask IncludeLayers() const { return _includeLayers; }
  LayerMask ExcludeLayers() const { return _excludeLayers; }
  void SetIncludeLayers(LayerMask layers);
  void SetExcludeLayers(LayerMask layers);

  Ref<RigidBody> Body() const;  // the nearest on its object or above

  // These use the object's present pose, even while the collider is disabled.
  Bounds WorldBounds() const;
  Vec3 ClosestPoint(Vec3 point) const;  // the point itself if it lies inside
  std::optional<CastHit> Ray(Vec3 from, Vec3 direction, float length = Infinity) const;
  bool Touches(const Shape& shape, const Pose& at) const;
  Solid PlacedSolid() const;  // its exact shape; throws if its settings are wrong

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 protected:
  Collider();
  void Reshape();  // call it after a change of settings

 private:
  friend class Physics;
  friend class PhysicsWorld;
  friend struct ColliderInWorld;
  friend ColliderInWorld* InWorld(const Collider& collider);
  virtual Solid MakeSolid(Vec3 scale) const = 0;  // in the object's space; throws if its settings are wrong
  virtual Pose Standing() const;                  // the pose of the object's space in the world

  std::unique_ptr<ColliderInWorld> _inWorld;
  std::vector<uint64_t> _ignored;  // ids of colliders
  LayerMask _includeLayers, _excludeLayers;
  bool _isTrigger = false;
};
