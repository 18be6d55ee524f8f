/*
 * Finds a character within an enemy's reach and keeps hold of him until he is let go. FindVictim
 * borrows the attacker's hit test, while Take stores the victim and his pose for the calls that
 * follow. The hold itself is the key in the victim's activation stacks, so the object that pinned
 * him must also release him.
 */
#include "game/enemies/controller/tools/victim_hold.hpp"

#include "engine/physics/character_controller.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/character/wall_between.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/framework/root_motion.hpp"
#include "game/player/movement/player_mover.hpp"

Ref<CharacterBase> VictimHold::FindVictim(MeleeAttacker& reach, const Search& search) {
  const Ref<AI> holder = reach.FindAbove<AI>();
  Ref<CharacterBase> victim;
  // Returns false when nobody qualifies, so that a vain search doesn't make the attacker pause.
  auto takeFirst = [&](MeleeAttacker::Colliders found) {
    for (const Ref<Collider> collider : found) {
      const Ref<CharacterBase> character = collider->FindAbove<CharacterBase>();
      if (!character || (search.Accepts && !search.Accepts(*character))) continue;
      if (holder && IsWallBetween(holder->Tf(), character->Tf())) continue;
      victim = character;
      return search.StopsForAMoment;
    }
    return false;
  };
  reach.HitColliders({.HitDelegate = takeFirst, .TargetLayers = search.Layers});
  return victim;
}

bool VictimHold::Take(CharacterBase& victim, const AnimationData& pose) {
  // Frees an earlier victim before _victim is overwritten, or his pins would stay with nobody to
  // undo them.
  Release(Landing::OnFeet);
  _victim = &victim;
  const Ref<CharacterAnimator> animator = victim.Animator();
  const bool isPosed = animator && animator->Animator().HasState(0, pose.Animation) &&  // a beast has no such state
                       animator->Play(pose)->EntranceSuccess();
  // Only a pose that has started is remembered, so Release won't unlock an animation that this
  // hold didn't play.
  _pose = isPosed ? pose.Animation : Name();
  return isPosed;
}

void VictimHold::Pin() {
  if (_victim) SetPinned(*_victim, true);
}

void VictimHold::SetPinned(CharacterBase& victim, bool isPinned) {
  // Release comes here even if Pin was never called, hence TryDeactivate.
  auto set = [&](ActivationStack& stack) { return isPinned ? stack.Activate(this) : stack.TryDeactivate(this); };
  if (const Ref<PlayerMover> mover = victim.FindBelow<PlayerMover>()) {
    set(mover->MoverDisabler);
    set(mover->MovementDeactivator);
    set(mover->RotationDeactivator);
  } else if (AI* ai = As<AI>(&victim)) {
    set(ai->MoverDisabler);
    if (const Ref<RootMotion> motion = ai->FindBelow<RootMotion>()) {
      set(motion->MovementDeactivator);
      set(motion->RotationDeactivator);
    }
  }
}

Vec3 VictimHold::RoomTowards(Vec3 position) const {
  const Ref<CharacterController> body = _victim ? _victim->Find<CharacterController>() : nullptr;
  if (!body || !body->Enabled()) return position;
  const Vec3 start = _victim->Tf().Position();
  // Really moves the body, so that obstacles stop it, and then puts him back; only the place it
  // reached is kept.
  body->Move(position - start);
  const Vec3 end = _victim->Tf().Position();
  _victim->Tf().SetPosition(start);
  return end;
}

void VictimHold::PlaceAt(Vec3 position, Vec3 facing) {
  if (!_victim) return;
  const Vec3 place = RoomTowards(position);
  if (const Ref<PlayerMover> mover = _victim->FindBelow<PlayerMover>())
    mover->Warp(place);
  else
    _victim->Tf().SetPosition(place);
  // Flattened to keep him upright. A facing straight up or down leaves no direction, so he keeps
  // his rotation.
  if (Flat(facing) != Vec3::Zero) _victim->Tf().SetRotation(Quat::Look(Flat(facing)));
}

void VictimHold::Release(Landing landing) {
  // Emptied first, so a second Release, even one called from the steps below, finds nobody.
  const Ref<CharacterBase> victim = std::exchange(_victim, nullptr);
  if (!victim) return;
  SetPinned(*victim, false);
  // An animation that has replaced the pose meanwhile, such as his death, keeps its lock.
  if (_pose && victim->Animator()->GetCurrentAnimation() == _pose) victim->Animator()->SetLocked(false);
  if (const Ref<PlayerMover> mover = victim->FindBelow<PlayerMover>(); mover && landing == Landing::KnockedDown)
    mover->KnockDown();
}
