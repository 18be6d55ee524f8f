/*
 * Carries out one visit to State_Attack: a kick, a shot from the bow, or casts from staff or wand.
 * Update starts a detached routine, which waits on the animator and reports back through two
 * flags: _attacking keeps Update from starting another, and _exit sends him back to State_Chase.
 * Enter clears both. Shots are fired from events of the animations, so their timing lies in the
 * clips and not in this code.
 */
#include "engine/core/random.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/humanoids/archers/archer_states.hpp"

namespace {
constexpr float BowAttackSeconds = 0.45f, CastAttackSeconds = 1;
constexpr float SecondCastChance = 0.3f;
constexpr double AimPointSeconds = 10, IndicatorSeconds = 5;

void OpenAttack(Weapon& weapon, float seconds) {
  weapon.StartAttack(seconds, WeaponData::AttackType::Light, nullptr, {}, {}, {});
}
}  // namespace

StateBase* ArcherAI::State_Attack::Update() {
  ArcherAI& archer = Ai();
  if (_kick) {
    archer.Kick();
    return To<State_Chase>();
  }
  if (!HasValidTarget()) return To<State_Chase>();
  if (archer.IsOffPost())
    HeadFor(archer._initialPlace);
  else
    HeadForTarget();
  // Must come before the test of _attacking, which stays true until the next Enter; the other way
  // round he would not leave after a shot.
  if (_exit) return To<State_Chase>();
  if (_attacking) return this;

  if (archer._equipment->IsBow())
    BowAttack().Detach();
  else if (archer._equipment->IsStaff() || archer._equipment->IsWand())
    StaffOrWandAttack().Detach();
  // Once Begin has set _attacking, later frames return further up and leave the turning to
  // RotateToTarget.
  if (archer.KindsManner().TurnsWhileWaiting) archer.TurnTowards(DirectionToTarget(), archer._strafeRotationSpeed);
  return this;
}

// Called after an animation has been accepted, so a refused one causes neither a turn nor a cry. A
// second cast passes here too and may cry again.
void ArcherAI::State_Attack::Begin(Ref<SceneObject> aimPoint) {
  _attacking = true;
  Owner()->RotateToTarget(aimPoint, QuickTurnSeconds);
  if (Random::Value() <= Ai().KindsManner().AttackCryChance) Ai().Shout(Ai()._attack);
}

Task<> ArcherAI::State_Attack::BowAttack() {
  const auto draw = Ai()._animator->Play({.Animation = "Draw", .LockLayer = true, .TransitionToSelf = true});
  // A refused draw returns before the guard below exists: both flags stay false, and Update tries
  // again in the next frame.
  if (!draw->EntranceSuccess()) co_return;
  Begin(Target());
  // From here on each way out sets _exit, including the early return without a bow.
  Finally done{[&] { _exit = true; }};
  const Ref<WeaponBow> bow = Ai()._equipment->LeftArm().Model<WeaponBow>();
  if (!bow) co_return;

  bow->Draw();
  draw->SubscribeForEvent("attack", bow.Get(), [](WeaponBow& held) { OpenAttack(held, BowAttackSeconds); });
  co_await draw->ExitSuccess();

  const auto release = Ai()._animator->PlayLocked("Release");
  // The bow can vanish during the draw, hence the second test. Going through Loose lets a kind of
  // archer change the shot.
  release->SubscribeForEvent("Shoot", this, [this, bow] {
    if (bow) Ai().Loose(*bow);
  });
  co_await release->ExitSuccess();
}

Task<> ArcherAI::State_Attack::StaffOrWandAttack() {
  Finally done{[&] { _exit = true; }};
  NpcEquipment& equipment = *Ai()._equipment;
  const Ref<WeaponData> right = equipment.RightArm().Data().As<WeaponData>();
  const Ref<WeaponData> left = equipment.LeftArm().Data().As<WeaponData>();
  // The index starts at 0, so with two weapons the left hand begins, 1 gives the right and 2 the
  // left again. A shield makes it the right hand's turn each time.
  const bool isRightsTurn = _attackIndex++ % 2 == 1 || equipment.IsShielded();
  const bool withRight = right && (isRightsTurn || !left);

  const WeaponData::Names casts = withRight ? right->RightHandAttackAnimations() : left->LeftHandAttackAnimations();
  const Ref<RangedWeapon> weapon = (withRight ? equipment.RightArm() : equipment.LeftArm()).Model<RangedWeapon>();
  if (casts.empty()) co_return;
  const std::optional<Name> second = casts.size() > 1 ? std::optional(casts[1]) : std::nullopt;

  // Taken once for both casts: with the indicator, the second also flies to where the target stood
  // before the first.
  const Ref<SceneObject> aimPoint = AimPoint();
  co_await Cast(casts[0], weapon, aimPoint);
  if (Random::Value() < SecondCastChance && second) co_await Cast(*second, weapon, aimPoint);
}

Ref<SceneObject> ArcherAI::State_Attack::AimPoint() const {
  if (!Ai().ShowsAimIndicator()) return Target();
  SceneObject& spot = Ai().Object().InScene()->Create("target");
  spot.Tf().SetPosition(Target()->Tf().Position());
  spot.Destroy(AimPointSeconds);
  return &spot;
}

Task<> ArcherAI::State_Attack::Cast(Name animation, Ref<RangedWeapon> weapon, Ref<SceneObject> aimPoint) {
  const auto cast = Ai()._animator->Play({.Animation = animation,
                                          .LockLayer = true,
                                          .CrossFade = 0,
                                          .ExitFixedTimeOffset = 0.5f,
                                          .TransitionToSelf = true});
  if (!cast->EntranceSuccess()) co_return;
  Begin(aimPoint);
  if (aimPoint && Ai().ShowsAimIndicator()) {
    const Vec3 from = Ai().Tf().Position();
    const Pose alongTheShot{from, Quat::Look(aimPoint->Tf().Position() - from)};
    Effects::Play(std::string("mage-shot-attack-indicator"), alongTheShot, IndicatorSeconds).Detach();
  }
  if (!weapon) co_return;

  cast->SubscribeForEvent("attack", weapon.Get(), [](RangedWeapon& held) { OpenAttack(held, CastAttackSeconds); });
  // The aim point may be gone when this event comes; then nothing is fired.
  cast->SubscribeForEvent("Shoot", weapon.Get(), [aimPoint](RangedWeapon& held) {
    if (aimPoint) held.Shoot(Ref<Transform>(&aimPoint->Tf()));
  });
  co_await cast->ExitSuccess();
}
