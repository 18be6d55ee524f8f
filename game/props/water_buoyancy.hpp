// Slows loose bodies in water, and lifts them: very light ones float. Water calls it when a body enters or leaves.
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "engine/physics/rigid_body.hpp"

class Water;

// The only instance is created when it is first needed. Calls are counted: a body is treated as in the water until
// UnRegister was called as often as Register.
class WaterBuoyancy : public Component {
 public:
  static void Register(RigidBody& body, Water& water);
  static void UnRegister(RigidBody& body);

  static void ExcludeObject(RigidBody& body);  // call it for a body in a dry spot
  static void ReleaseExcludedObject(RigidBody& body);
  static bool IsExcluded(RigidBody& body);

  void OnFixedStep() override;

 private:
  struct BodyData {
    Ref<::Water> Water;
    Ref<RigidBody> Body;
    std::vector<Ref<Collider>> Colliders;
    float LinearDrag, AngularDrag;  // from before it fell in
    int Entries = 1;

    ::Bounds Bounds() const;  // empty once its colliders are destroyed
    bool IsValid() const { return Water && Body && !Body->IsKinematic() && !Bounds().IsEmpty(); }
    void Apply() const;
    void Restore() const;
  };
  static WaterBuoyancy& Instance();
  Task<> SinkIn(BodyData data);

  std::vector<BodyData> _bodies;
  Table<Ref<RigidBody>, int> _excludedBodies;
};
