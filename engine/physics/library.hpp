// The library's objects that make up a world, and what we change in their ways.
#pragma once
#include "engine/physics/world.hpp"

constexpr float Friction = 0.775f;  // of all things; that of two is the product, 0.6

struct PhysicsWorld::Library {
  Library();
  ~Library();

  std::unique_ptr<btCollisionObject> MakeFixed(ColliderInWorld& collider);  // for whatever forces don't move
  void SetBox(btCollisionObject& object, const Bounds& box);  // for those; the first time lets the object in
  void Remove(btCollisionObject& object);

  struct Filter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
  };
  class Dynamics final : public btDiscreteDynamicsWorld {
   public:
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;
    void updateAabbs() override;

   private:
    void saveKinematicState(btScalar) override {}  // SetPushVelocity does that
  };

  Filter PairFilter;
  static btDefaultCollisionConstructionInfo Pools() {  // of some megabytes else, cleared for every world
    btDefaultCollisionConstructionInfo pools;
    pools.m_defaultMaxPersistentManifoldPoolSize = 512;  // more come from the heap
    pools.m_defaultMaxCollisionAlgorithmPoolSize = 512;
    return pools;
  }
  btDefaultCollisionConfiguration Configuration{Pools()};
  btCollisionDispatcher Dispatcher{&Configuration};
  btDbvtBroadphase Places;
  btSequentialImpulseConstraintSolver Solver;
  Dynamics World{&Dispatcher, &Places, &Solver, &Configuration};
  btEmptyShape NoShape;
};
