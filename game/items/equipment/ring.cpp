// The model of a ring. On a finger it loses what only a ring on the ground needs: rigid body, collider and particles.
#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/combat/weapons/equipment.hpp"

class Ring : public Equipment {
 public:
  void Initialize(Ref<EquipmentData>, SceneObject&, IEquipmentSlot*) override {
    if (const auto body = Find<RigidBody>()) body->Destroy();
    if (const auto collider = Find<Collider>()) collider->Destroy();
    if (const auto sparkle = FindBelow<ParticleSystem>(true)) sparkle->Object().Destroy();
  }
};
REGISTER_TYPE(Ring);
