/*
 * Lets the cloth of a shield hang down while the shield is in a slot, and moves arrows that stuck
 * in the cloth onto its nearest bone. OnCreated() gathers the bones that Hit() searches.
 */
#include "game/combat/weapons/shield_cloth.hpp"

#include "engine/cloth/bone_cloth.hpp"
#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/player/equipment/player_equipment_slot.hpp"
#include "game/props/hang_down_around_axis.hpp"

REGISTER_TYPE(ShieldCloth);

void ShieldCloth::Describe(Fields& f) {
  f("collider", _collider, Fill::Self);
  f("hangDown", _hangDown);
  f("shield", _shield, Fill::Parent);
  f("cloth", _cloth, Fill::Child);
}

void ShieldCloth::OnCreated() {
  if (!_cloth) return;
  for (auto root : _cloth->Roots)
    if (root) root->Object().Walk([this](SceneObject& bone) { _bones.push_back(&bone.Tf()); });
}

void ShieldCloth::OnFrame() {
  if (!_hangDown) return;
  IEquipmentSlot* slot = _shield->Slot();
  _hangDown->SetEnabled(slot != nullptr);
  if (!slot) return;
  if (slot->IsActive()) {
    // Cleared while the shield is in use, so that the next stowing computes a new direction. That
    // direction is world down, carried from the standing pose into the present one: if both
    // rotations are equal, they cancel out and plain down remains.
    _hangDown->Frozen = false;
  } else if (auto* ofHero = As<PlayerEquipmentSlot>(slot); ofHero && !_hangDown->Frozen) {
    // On the hero's back the cloth hangs as if he stood upright, whatever he does.
    if (auto standing = ofHero->TryGetStandingInactiveRotation())
      _hangDown->Freeze(_shield->Tf().Rotation() * Inverse(*standing) * -Vec3::Up);
  }
}

void ShieldCloth::Hit(Projectile& projectile, const HitInfo& hit) {
  auto sticking = projectile.Find<ProjEx_Stuckable>();
  // Needs a projectile that has already stuck to this very object.
  if (!sticking || !sticking->IsStuck || projectile.Tf().Parent() != &Tf()) return;
  if (auto bone = ProjectileBoneStick::ClosestBone(_bones, hit.Point))
    ProjectileBoneStick::Stick(projectile, *bone, Tf(), true);
}
