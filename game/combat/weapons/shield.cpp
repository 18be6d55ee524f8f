/*
 * Switches the colliders of a shield between two states. While it is carried, the face and the
 * cloths are solid but ignore the blocking layers. In a bash StartAttack() turns the face into a
 * trigger that meets those layers too. DisableColliders() leads back to the carried state, and
 * Initialize() starts in it.
 */
#include "game/combat/weapons/shield.hpp"

#include "engine/physics/contacts.hpp"
#include "engine/physics/physics.hpp"
#include "game/combat/weapons/shield_cloth.hpp"
#include "game/props/moving_platform.hpp"

REGISTER_TYPE(Shield);
REGISTER_TYPE(ShieldCollider);

namespace {
LayerMask BashExclusions() {
  return Layers::Mask({"interactable-non-collide", "ragdoll", "enemy-controller", "destructible"});
}
// Layers that a carried shield doesn't touch. Otherwise its bearer would knock over the crates that he means to push.
LayerMask BlockingExclusions() {
  return Layers::Mask({"enemy-controller", "destructible", "enemy-controller-ghost", "draggable"});
}
}  // namespace

void Shield::Describe(Fields& f) {
  MeleeWeapon::Describe(f);
  f("collider", _collider, Fill::Child);
  f("cloths", _cloths, Fill::Child);
  f("blockedSfx", _blockedSfx);
}

void Shield::Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) {
  MeleeWeapon::Initialize(data, character, slot);
  RestoreShieldCollider();
  for (auto volume : _colliders) volume->SetExcludeLayers(volume->ExcludeLayers() | BashExclusions());
}

void Shield::StartAttack(float duration, WeaponData::AttackType attackType, HitHandler onHit, LayerMask hitLayers,
                         LayerMask environmentLayers, const ::AnimationTags& animationTags) {
  MeleeWeapon::StartAttack(duration, attackType, std::move(onHit), hitLayers, environmentLayers, animationTags);
  if (!_collider) return;
  Collider& face = *_collider->Collider();
  face.SetExcludeLayers(face.ExcludeLayers() & ~BlockingExclusions());
  face.SetTrigger(true);
}

void Shield::DisableColliders() {
  // The base call comes first: if the face is also one of the weapon's _colliders, it is switched
  // off there and must be switched on again afterwards.
  MeleeWeapon::DisableColliders();
  RestoreShieldCollider();
}

void Shield::RestoreShieldCollider() {
  if (_collider) RestoreCollider(*_collider->Collider());
  for (auto cloth : _cloths)
    if (cloth && cloth->Collider()) RestoreCollider(*cloth->Collider());
}

void Shield::RestoreCollider(Collider& collider) {
  // Adds to the mask instead of replacing it, so other exclusions survive and a repeated call
  // changes nothing.
  collider.SetExcludeLayers(collider.ExcludeLayers() | BlockingExclusions());
  collider.SetTrigger(false);
  collider.SetEnabled(true);
}

// A platform driven by physics could be shoved by the solid shield, so the first contact switches
// off collisions for this pair. Kinematic bodies, which contacts can't push, stay solid to it.
void Shield::OnCollisionEnter(const Collision& collision) {
  auto body = collision.Other ? collision.Other->Body() : nullptr;
  if (body && !body->IsKinematic() && collision.Other->FindAbove<MovingPlatform>())
    Physics::IgnorePair(*collision.Own, *collision.Other);
}
