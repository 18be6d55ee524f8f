// What the world keeps of colliders and bodies while they are switched on.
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

  bool IsIn() const { return Object || IsCarried; }  // not while it is refused or shrunk to nothing
  bool IsScenery() const { return !Body && !IsController && !HasEverMoved; }
  bool IsAwake() const;                              // only pairs with one that is awake are looked at anew in a step
  bool MayMeet(const ColliderInWorld& other) const;  // by layers, masks, bodies and ignored pairs
  Vec3 Velocity() const;                             // before the step
  void SetPushVelocity(float elapsed);               // with the velocity with which it was moved
  void Rest();

  Collider& Of;
  ColliderInWorld* const Self = this;  // to be seen as a list of one
  const uint64_t Number;               // in the order of coming; one that comes back has a new one
  const uint64_t Came;                 // after how many steps
  const bool IsController;

  Change Changed = Nothing;  // since the world last looked
  bool IsRefused = false;    // it can't be what it is set to be
  bool HasMoved = false;     // since the last step
  bool HasEverMoved = false;

  int Layer = 0;
  Vec3 Scale;
  Pose Standing;                            // of the object's space
  Solid Local{Solid::Kind::Round, {}, {}};  // in that space
  Solid Now = Local;                        // in the world
  Bounds Box;                               // around it

  BodyInWorld* Body = nullptr;
  bool IsCarried = false;  // a part of the mass of a body that forces move, which has the object then
  Pose InBody;
  std::unique_ptr<btCollisionShape> Shape;  // none of triggers
  std::unique_ptr<btCollisionObject> Object;
  Pose Before;  // of the object, at the last step

  float ClimbsTo = -Infinity;  // a controller that was wedged gets out over ground that is too steep, up to this height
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
  std::vector<ColliderInWorld*> Carried;  // those that are its mass, in the order of the compound's children
  std::unique_ptr<btCompoundShape> Compound;
  std::unique_ptr<btRigidBody> Object;  // only while forces move it
  Pose Middle;                          // of its mass, in the object's space, turned along its main axes
  Vec3 VelocityBefore;                  // the last step
  Vec3 MiddleBefore;                    // the same, in the world
  bool WasActive = false;               // when the last step began

  void CalmDown(float seconds);

 private:
  Pose _anchor;         // about where it has been
  float _atAnchor = 0;  // for so long
};

// The colliders of one of the library's objects.
inline std::span<ColliderInWorld* const> PartsOf(const btCollisionObject& object) {
  if (object.getUserIndex() == 0) return {&static_cast<ColliderInWorld*>(object.getUserPointer())->Self, 1};
  return static_cast<BodyInWorld*>(object.getUserPointer())->Carried;
}

inline Pose PoseOf(const Component& component) { return {component.Tf().Position(), component.Tf().Rotation()}; }
bool IsNear(const Pose& a, const Pose& b);  // the difference may come from rounding
