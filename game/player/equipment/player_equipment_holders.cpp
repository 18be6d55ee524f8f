// Where weapons are while the hero doesn't hold them: on his body, or on the ground beside it.
#include "engine/physics/rigid_body.hpp"
#include "game/combat/weapons/equipment.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/props/track_transform.hpp"

namespace {
// DropWeapons hides with this key and RestoreWeapons lifts it, so both must use the same one.
constexpr Name DeathDropKey = "player-death-drop";

// The copy is changed inside the Clone callback, while it is asleep, and only afterwards gets its
// push.
SceneObject& ThrowCopy(const SceneObject& weapon) {
  constexpr float Push = 2, Spin = 10;
  SceneObject& copy = Clone(weapon, Place::At(weapon.Tf().Position(), weapon.Tf().Rotation()), [](SceneObject& asleep) {
    // Each worn model follows a holder on the hero, and a copy that kept doing so couldn't fall.
    if (auto follower = asleep.Find<TrackTransform>()) {
      follower->SetEnabled(false);
      follower->Destroy();
    }
    for (auto collider : asleep.FindAllBelow<Collider>(true)) {
      collider->SetTrigger(false);
      collider->SetEnabled(true);  // the colliders of a held blade are on only while it swings
      collider->Object().SetLayer(Layers::Index("ragdoll"));
    }
  });
  auto& body = copy.FindOrAdd<RigidBody>();
  // Held weapons are made kinematic, and a kinematic body ignores velocities, so this comes first.
  body.SetKinematic(false);
  // Adding Up to a random unit direction gives a vertical part from 0 to 2, times Push 0 to 4, so
  // no weapon is thrown downwards.
  body.SetVelocity((Random::OnSphere() + Vec3::Up) * Push);
  body.SetAngularVelocity(Random::OnSphere() * Spin);
  return copy;
}
}  // namespace

Ref<Transform> PlayerEquipment::ProvideInactiveHolder(const IEquipmentSlot& slot, Ref<Transform> oneHandedWeaponHolder,
                                                      Ref<Transform> twoHandedWeaponHolder,
                                                      Holders twoHandedWeaponHoldersDown, int slotIndex,
                                                      Ref<Transform> maceHolder, Holders shieldHolders,
                                                      Ref<Transform> bowHolder) {
  using enum WeaponData::SecondarySlotPositions;
  const auto weapon = slot.Data().As<WeaponData>();
  if (!weapon) return nullptr;
  const int ownIndex = weapon->InactiveSlotIndex();
  const auto position = weapon->SecondarySlotPosition();

  // The order of the tests matters: shields and bows are settled before the configured position is
  // looked at, and a spear goes to the two-handed holder even if set to Belt.
  if (weapon->IsShield()) return GetItemClampedOrDefault(shieldHolders, ownIndex);
  if (weapon->IsBow()) return bowHolder;
  if (position == BackUp || weapon->NameContainsSpear()) return twoHandedWeaponHolder;
  if (position == Belt) return maceHolder;
  // An own index of 0 counts as not set: 0 with slotIndex 1 asks for holder 1, while 2 asks for
  // holder 2.
  if (position == BackDown)
    return GetItemClampedOrDefault(twoHandedWeaponHoldersDown, ownIndex >= 1 ? ownIndex : slotIndex);
  if (weapon->AssetName().contains("Axe") || weapon->NameContainsMace()) return maceHolder;
  return oneHandedWeaponHolder;
}

void PlayerEquipment::DropWeapons() {
  for (Slot* slot : HeroWeaponSlots()) {
    // The copy must be made before the hider goes on, because a hidden model is skipped here. A
    // weapon that is already out of sight leaves no copy, but is still hidden under the key.
    if (auto model = slot->Instance(); model && model->Object().ActiveInTree())
      _droppedWeapons.push_back(&ThrowCopy(model->Object()));
    slot->Hider.Activate(DeathDropKey);
  }
}

void PlayerEquipment::RestoreWeapons() {
  // A copy may have been destroyed in the meantime, hence the null test.
  for (auto copy : std::exchange(_droppedWeapons, {}))
    if (copy) copy->Destroy();
  for (Slot* slot : HeroWeaponSlots()) slot->Hider.TryDeactivate(DeathDropKey);
}
