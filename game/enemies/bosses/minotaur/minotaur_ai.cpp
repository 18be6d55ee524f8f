/*
 * Wires up the minotaur and handles what happens outside his states: animation events, props worth
 * attacking, collisions and loot. The most delicate path is the ram: OnControllerHit tells an
 * obstacle from the floor, deals the damage to the victim or to himself, and then EndRam puts him
 * back into the chase. Damage comes first because it may kill him, which EndRam checks.
 */
#include "game/enemies/bosses/minotaur/minotaur_ai.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/contacts.hpp"
#include "engine/physics/physics.hpp"
#include "game/combat/weapons/effects/swing_trail.hpp"
#include "game/enemies/bosses/minotaur/minotaur_states.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/drops/waiting_loot.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/world/breakables/boss_hit_props.hpp"

REGISTER_TYPE(MinotaurAI);

namespace {
// Five of the eight entries are the plain idle, so an even pick breaks it up in three cases out of
// eight.
constexpr Name CourtIdles[]{"Turn-Right", "Turn-Left", "IdleBreak", "Idle", "Idle", "Idle", "Idle", "Idle"};
constexpr float DestructiblesEvery = 2, DestructibleSeconds = 5;
constexpr float FloorNormal = 0.9f;
constexpr int WallDamage = 10;
}  // namespace

void MinotaurAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walk"), _ai->TargetFinder()->Range());
  stateMachine.AddState<State_IdleStay>(CourtIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_Ram>();
}

void MinotaurAI::Describe(Fields& f) {
  BossController::Describe(f);
  f("impulse", _impulse, Fill::Self);
  f("hitAreas", _hitAreas);
  f("ramAttacker", _ramAttacker, Fill::Required);
  f("trail", _trail, Fill::Child);
  f("checkForDestructiblesPoint", _checkForDestructiblesPoint, Fill::Required);
  f("ramRange", _ramRange);
  f("runRotationSpeed", _runRotationSpeed);
  f("footStepSfx", _footStepSfx);
  f("explosionSfx", _explosionSfx);
  f("weaponSwingSfx", _weaponSwingSfx);
  f("attack1Indicator", _attack1Indicator);
  f("explosionVfx", _explosionVfx, Fill::Required);
  f("stepLVfx", _stepLVfx, Fill::Required);
  f("stepRVfx", _stepRVfx, Fill::Required);
  f("noseSteam", _noseSteam, Fill::Required);
  f("hitWallVfx", _hitWallVfx, Fill::Required);
  f("dropOnDeath", _dropOnDeath);
  f("disableOnDeath", _disableOnDeath);
}

// An area's object name doubles as the name of the animation event that makes it strike, so a
// renamed object can break the attack. The check catches names that the parry code doesn't know as
// strikes.
void MinotaurAI::Validate(Checker& check) const {
  for (const Ref<MeleeAttacker>& area : _hitAreas)
    check.Expect(PlayerParry::IsStrikeEvent(Name(area->Object().Name)),
                 fmt::format("strikes at the event \"{}\", by which nobody can dodge it", area->Object().Name));
}

void MinotaurAI::OnCreated() {
  BossController::OnCreated();
  _animator->EventFired.Add(this, &MinotaurAI::OnAnimationEvent);
  for (const Ref<MeleeAttacker>& area : _hitAreas) area->CustomData.push_back(BossHitTag{});
  _ramAttacker->CustomData.push_back(BossHitTag{});
}

void MinotaurAI::EachFrame() {
  if (_checkForDestructiblesTimer.IsFired(DestructiblesEvery)) CheckForDestructibles().Detach();
}

void MinotaurAI::Steer(Vec3 direction) {
  // During a ram the ordinary steering is dropped, so calls made here can't bend his course.
  if (!_ai->StateMachine().IsIn<State_Ram>()) BossController::Steer(direction);
}

void MinotaurAI::Shout(Ref<AudioEffect> sound) {
  _noseSteam->Play();
  Cry(sound);
}

void MinotaurAI::ReactToHit(const DamageTakenEventArgs& hit) {
  _noseSteam->Play();
  // His own blows are not interrupted by a flinch, and projectiles never cause one. He wakes up in
  // either case.
  if (!_ai->StateMachine().IsIn<State_Attack>() && !IsProjectile(hit.Damager)) Flinch("GotHit", 0);
  WakeUp(hit);
}

void MinotaurAI::OnAnimationEvent(const AnimationEvent& event) {
  if (event.Text == "swing") {
    constexpr float TrailSeconds = 0.5f;
    Cry(_weaponSwingSfx);
    // The trail is optional, unlike the effects that Describe requires.
    if (_trail) _trail->EmitFor(TrailSeconds);
  } else if (event.Text == "step-l" || event.Text == "step-r") {
    (event.Text == "step-l" ? _stepLVfx : _stepRVfx)->Play();
    Cry(_footStepSfx);
  } else if (event.Text == "hit-exp") {
    _impulse->Fire(1);
    _explosionVfx->Play();
  } else if (event.Text == "hit-exp-sfx") {
    Cry(_explosionSfx);
  }
}

// A hero may hide behind things that only bosses break: those in the minotaur's reach are his first target, for at most
// 5 s at a time.
Task<> MinotaurAI::CheckForDestructibles() {
  const Ref<SceneObject> prop = DestructibleInReach();
  if (!prop) co_return;
  _targetFinder->SetTarget(prop);
  co_await Wait::Seconds(DestructibleSeconds, this);
  // Much can change in 5 s: the prop may be broken, the finder gone, or another target chosen.
  // Only a target that is still this prop is cleared.
  if (prop && _targetFinder && _targetFinder->Hunts(prop)) _targetFinder->SetTarget(nullptr);
}

Ref<SceneObject> MinotaurAI::DestructibleInReach() {
  static const LayerMask breakable = Layers::Mask({"destructible"});
  const Transform& point = *_checkForDestructiblesPoint;
  // The buffer takes ten colliders, so in a crowded spot some may be left out. Only the first
  // entries, as many as were found, are valid.
  const int found = Physics::Overlap(Shape::Sphere(point.LocalScale().X), {point.Position()}, std::span(_overlapBuffer),
                                     breakable, Triggers::Ignore);
  for (const Ref<Collider>& one : std::span(_overlapBuffer).first(size_t(found)))
    if (const auto prop = one->FindAbove<BossHitDestructible>()) return &prop->Object();
  return nullptr;
}

// Being in the ram state is not enough: he must be running or the state must report its attack.
// Touching something before that doesn't end the ram.
bool MinotaurAI::IsRamming() const {
  const StateMachine& machine = _ai->StateMachine();
  return machine.IsIn<State_Ram>() && (_animator->Is("run") || machine.FindState<State_Ram>()->Attack());
}

void MinotaurAI::OnControllerHit(const ControllerHit& hit) {
  // Looked up before any damage is dealt, since a victim that dies may take its collider along.
  // The prop breaks at a mere touch too, whether he rams or not.
  const Ref<BossHitFragile> fragile = hit.Collider->Find<BossHitFragile>();
  // A level floor has a normal of 1 upwards and must not end the ram. A slope of 20 degrees gives
  // 0.94 and still counts as floor, one of 30 degrees gives 0.87 and counts as an obstacle.
  if (_health->IsAlive() && hit.Normal.Y < FloorNormal && IsRamming()) {
    const Ref<::Health> victim = hit.Collider->FindAbove<::Health>();
    if (victim)
      Trample(*victim);
    else
      HitWall();
    EndRam(victim ? Name("RamAttack") : Name("RamWall")).Detach();
  }
  if (fragile) fragile->Break();
}

// Contacts can repeat from frame to frame and come from several colliders of one body, so the set
// holds the victim's object and lets each be hurt once.
void MinotaurAI::Trample(::Health& victim) {
  const Ref<SceneObject> body = &victim.Object();
  if (std::ranges::find(_set, body) != _set.end()) return;
  _set.push_back(body);
  // Each damage type is dealt as a hit of its own, so a ram with two pairs calls TakeDamage twice,
  // both times marked as a heavy attack.
  for (const DamagePair& pair : _ramAttacker->Damages)
    victim.TakeDamage(pair.Value, this, {Make<HeavyAttackTag>(), pair.Type});
}

void MinotaurAI::HitWall() {
  _hitWallVfx->Play();
  _health->TakeDamage(WallDamage);
}

// For one frame his capsule is off, and he stays where he ran into something.
Task<> MinotaurAI::EndRam(Name impact) {
  if (!_health->IsAlive()) co_return;  // the wall has killed him
  Cry(_damage);
  _animator->Play({.Animation = impact, .LockLayer = true, .IgnoreLocked = true});
  // Taken before the state changes, then restored both now and after the frame, so that nothing
  // which moves him in between leaves a shift.
  const Vec3 place = Tf().Position();
  _ai->StateMachine().GoTo<State_Chase>();
  _mover->SetEnabled(false);
  Tf().SetPosition(place);
  co_await Wait::NextFrame(this);
  // He may die during the frame. OnDeath has then switched the mover off, and going on would
  // switch it back on.
  if (!_health->IsAlive()) co_return;
  Tf().SetPosition(place);
  _mover->SetEnabled(true);
  _mover->Move(Vec3::Zero);
}

void MinotaurAI::OnDeath(const DamageTakenEventArgs& death) {
  _mover->SetEnabled(false);
  _agent->SetEnabled(false);
  for (const Ref<SceneObject>& one : _disableOnDeath) one->SetActive(false);
  for (const Ptr<ItemData>& item : _dropOnDeath)
    DropOnDeath(WaitingLoot::GrantFallen(*item, Tf().Position() + Vec3::Up, *this)).Detach();
  BossController::OnDeath(death);
}

Task<> MinotaurAI::DropOnDeath(Ptr<WaitingPiece> piece) {
  const auto dropped = co_await WaitingLoot::Drop(piece, Tf().Position() + Vec3::Up, Object().InScene());
  // The pickup exists only after the wait, so its source can't be set any earlier.
  dropped->WithSource(ItemSource::Boss, "Minotaur");
}
