// What the physics world stores for colliders and bodies while they are enabled.
#pragma once
#include "engine/physics/bullet.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/solid.hpp"

struct BodyInWorld;

struct ColliderInWorld final : Transform::Listener {
  enum Change : uint8_t { Nothing, Place, All };

  ColliderInWorld(Collider& of, uint64_t number, uint64_t came);
  ~ColliderInWorld();
  void Moved() override;
  void LayerChanged() override;

  bool IsIn() const { return Object || IsCarried; }  // false while it is refused or its scale is zero
  bool IsScenery() const { return !Body && !IsController && !HasEverMoved; }
  bool IsAwake() const;                              // a step only checks pairs with at least one that is awake
  bool MayMeet(const ColliderInWorld& other) const;  // by layers, masks, bodies, scenery and ignored pairs
  Vec3 Velocity() const;                             // before the step
  void SetPushVelocity(float elapsed);               // sets the velocity that its last move had, to push bodies
  void Rest();

  Collider& Of;
  ColliderInWorld* const Self = this;  // so that PartsOf can return a list of one
  const uint64_t Number;               // counts up as colliders enter the world; one that returns gets a new number
  const uint64_t Came;                 // the number of steps before it entered the world
  const bool IsController;

  Change Changed = Nothing;  // since the last PhysicsWorld::TakeOverChanges
  bool IsRefused = false;    // its settings or its place are wrong
  bool HasMoved = false;     // or entered the world, since the last step; false while IsCarried
  bool HasEverMoved = false;

  int Layer = 0;
  Vec3 Scale;
  Pose Standing;                            // the pose of the object's space in the world
  Solid Local{Solid::Kind::Round, {}, {}};  // in the object's space
  Solid Now = Local;                        // in the world
  Bounds Box;                               // around Now

  BodyInWorld* Body = nullptr;
  bool IsCarried = false;  // a solid part of a body that forces move; then only that body has an Object
  Pose InBody;
  std::unique_ptr<btCollisionShape> Shape;  // null for triggers
  std::unique_ptr<btCollisionObject> Object;
  Pose Before;  // the pose of Object at the last step

  float ClimbsTo = -Infinity;  // a wedged controller may climb ground that is too steep, up to this height
};
inline ColliderInWorld* InWorld(const Collider& collider) { return collider._inWorld.get(); }

struct BodyInWorld final : Transform::Listener {
  enum Change : uint8_t { Nothing, Place, All };

  explicit BodyInWorld(RigidBody& of);
  ~BodyInWorld();
  void Moved() override;

  RigidBody& Of;
  Change Changed = Nothing;

  std::vector<ColliderInWorld*> Parts;    // all colliders that belong to it
  std::vector<ColliderInWorld*> Carried;  // those that make up its mass, in the order of Compound's children
  std::unique_ptr<btCompoundShape> Compound;
  std::unique_ptr<btRigidBody> Object;  // null while forces don't move it
  Pose Middle;                          // its centre of mass and principal axes, in the object's space
  Vec3 VelocityBefore;                  // the last step
  Vec3 MiddleBefore;                    // the last step, in the world
  bool WasActive = false;               // when the last step began

  void CalmDown(float seconds);

 private:
  Pose _anchor;         // the pose that the body has stayed close to
  float _atAnchor = 0;  // how long, in seconds
};

// The colliders that belong to a Bullet object.
inline std::span<ColliderInWorld* const> PartsOf(const btCollisionObject& object) {
  if (object.getUserIndex() == 0) return {&static_cast<ColliderInWorld*>(object.getUserPointer())->Self, 1};
  return static_cast<BodyInWorld*>(object.getUserPointer())->Carried;
}

inline Pose PoseOf(const Component& component) { return {component.Tf().Position(), component.Tf().Rotation()}; }
bool IsNear(const Pose& a, const Pose& b);  // whether less than 1 mm and 0.16 degrees apart, which may be rounding
