// The only physics world, behind the classes that the game uses.
#pragma once
#include "engine/physics/in_world.hpp"
#include "engine/physics/joints.hpp"
#include "engine/physics/touches.hpp"

class PhysicsWorld {
 public:
  static PhysicsWorld& Get();
  ~PhysicsWorld();

  void Enter(Collider& collider);
  void Leave(Collider& collider);
  void Enter(RigidBody& body);
  void Leave(RigidBody& body);
  void Enter(Joint& joint);
  void Leave(Joint& joint);

  void HasMoved(ColliderInWorld& collider) { Note(collider, ColliderInWorld::Place); }
  void HasChanged(ColliderInWorld& collider) { Note(collider, ColliderInWorld::All); }  // in anything but its place
  void HasMoved(BodyInWorld& body) { Note(body, BodyInWorld::Place); }
  void HasChanged(BodyInWorld& body) { Note(body, BodyInWorld::All); }
  void HasChangedKind(BodyInWorld& body);  // when forces begin or cease to move it
  void HasChanged(Joint& joint);
  void TakeOverChanges();

  void Step(float seconds);
  void FoundInTrigger(ColliderInWorld& a, ColliderInWorld& b) { _touches.NoteTrigger(a, b); }

  // These visit the colliders that may touch a box, or something that moves by `length` and reaches `reach` to each
  // side. In no certain order.
  void In(const Bounds& box, FunctionRef<void(ColliderInWorld&)> visit);
  void Along(Vec3 from, Vec3 direction, float length, Vec3 reach, FunctionRef<void(ColliderInWorld&)> visit);
  Bounds Extent();  // of all colliders

 private:
  struct Library;
  PhysicsWorld();

  void Note(ColliderInWorld& collider, ColliderInWorld::Change change);
  void Note(BodyInWorld& body, BodyInWorld::Change change);
  void Begin();
  void Update(ColliderInWorld& collider);
  static void Measure(ColliderInWorld& collider, const BodyInWorld* body);
  void Place(ColliderInWorld& collider);
  void TakeIn(ColliderInWorld& collider);
  void TakeOut(ColliderInWorld& collider);
  void WakeAround(const Bounds& box);

  void Update(BodyInWorld& body);
  void TakeIn(BodyInWorld& body);
  void TakeOut(BodyInWorld& body);
  void Prepare(BodyInWorld& body, float seconds);
  void StopAtSurfaces(BodyInWorld& body);
  void MoveObjectOf(BodyInWorld& body);

  void Update(Joint& joint);
  void TakeOut(Joint& joint);

  void NoteContacts();

  std::unique_ptr<Library> _library;
  uint64_t _lastNumber = 0, _steps = 0;
  double _steppedAt = 0;
  size_t _colliders = 0;
  std::vector<BodyInWorld*> _bodies;
  std::vector<Joint*> _joints;
  std::vector<ColliderInWorld*> _changedColliders, _movers;  // null where one has left
  std::vector<BodyInWorld*> _changedBodies;                  // null where one has left
  std::vector<Joint*> _changedJoints;
  const BodyInWorld* _takingBack = nullptr;  // this body gets its new pose from the step, which is no change to note
  Touches _touches;
};
