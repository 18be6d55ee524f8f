#include "game/combat/weapons/equipment.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"

REGISTER_TYPE(Equipment);
REGISTER_TYPE(Potion);
REGISTER_TYPE(SkipSetupBonesTag);

void Potion::Initialize(Ref<EquipmentData>, SceneObject&, IEquipmentSlot*) {
  if (const auto body = Find<RigidBody>()) body->SetKinematic(true);
}
