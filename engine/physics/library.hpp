// The Bullet objects that make up a world, and our changes to their behaviour.
#pragma once
#include "engine/physics/world.hpp"

constexpr float Friction = 0.775f;  // of every object; for two that touch, Bullet uses the product, 0.6

struct PhysicsWorld::Library {
  Library();
  ~Library();

  std::unique_ptr<btCollisionObject> MakeFixed(ColliderInWorld& collider);  // for colliders that aren't IsCarried
  void SetBox(btCollisionObject& object, const Bounds& box);  // of a fixed object; the first call adds it to the world
  void Remove(btCollisionObject& object);

  struct Filter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
  };
  class Dynamics final : public btDiscreteDynamicsWorld {
   public:
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;
    void updateAabbs() override;

   private:
    void saveKinematicState(btScalar) override {}  // ColliderInWorld::SetPushVelocity does that
  };

  Filter PairFilter;
  static btDefaultCollisionConstructionInfo Pools() {  // the default ones take megabytes to initialise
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
