#include "game/player/interaction/hero_at_work.hpp"

#include "engine/physics/rigid_body.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/props/track_transform.hpp"

namespace {
Task<bool> AfterGlide(Tween glide, Task<bool> hands) {
  co_await glide;
  co_return co_await hands;
}

// Returns false if the hero has died meanwhile, even if `isReady` returns true.
Task<bool> IfHeLives(Ref<Player> hero, Task<bool> isReady) {
  co_return co_await isReady && hero && hero->Health()->IsAlive();
}
}  // namespace

HeroAtWork::~HeroAtWork() {
  _glide.Kill();
  if (!_hero) return;
  Guarded(_hero, [this] {
    if (_returnsHands) _hero->Equipment().ReturnHands(_key);
  });
  Guarded(_hero, [this] {
    if (_holdsLegs) _hero->Mover().MoverDisabler.TryDeactivate(_key);
  });
}

void HeroAtWork::HoldLegs() {
  _holdsLegs = true;
  _hero->Mover().MoverDisabler.Activate(_key);
}

Task<bool> HeroAtWork::FreeHands() {
  _returnsHands = true;
  return IfHeLives(_hero, _hero->Equipment().FreeHands(_key));
}

// Stows both weapon sets, or he could draw the other one while he hangs on a ladder.
void HeroAtWork::KeepHandsFree() {
  _returnsHands = false;
  for (auto* slot : _hero->Equipment().HeroWeaponSlots()) slot->Deactivator.Activate(_key);
}

Task<bool> HeroAtWork::StepTo(Vec3 position, Quat rotation) {
  HoldLegs();
  const Task<bool> hands = FreeHands();
  _glide = Sequence(_hero.Get())
               .Append(Tweens::Move(_hero->Tf(), position, StepSeconds))
               .Join(Tweens::Turn(_hero->Tf(), rotation, StepSeconds))
               .Join(_hero->Mover().StopLocomotion())
               .In(Phase::FixedStep);
  return IfHeLives(_hero, AfterGlide(_glide, hands));
}

Task<bool> HeroAtWork::PlayUntil(Name state, Name event, Ref<Transform> facing) const {
  const auto playing = _hero->Animator()->PlayLocked(state);
  if (facing && playing->EntranceSuccess()) _hero->Mover().RotateToTarget(facing);
  return playing->WaitForEvent(event);
}

Task<Ref<SceneObject>> HeroAtWork::PutInHand(Ref<Player> hero, std::string address, Ref<Transform> holder) {
  const auto thing = co_await Assets::Spawn(address, Place::Under(*holder));
  if (!thing) co_return nullptr;
  thing->Tf().SetLocalPose({}, {});
  thing->Tf().SetLocalScale(Vec3::One);
  thing->Add<TrackTransform>().Source = holder;
  thing->Tf().SetParent(&hero->Tf());
  for (auto body : thing->FindAllBelow<RigidBody>()) body->SetKinematic(true);
  for (auto collider : thing->FindAllBelow<Collider>()) collider->SetEnabled(false);
  co_return thing;
}
