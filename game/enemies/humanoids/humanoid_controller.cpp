/*
 * Gives armed humanoids their shared answers to damage, blocks and movement. An ordinary hit
 * passes ReactsTo and is answered by ReactToHit, while a kick that breaks the guard is refused
 * there and answered from the DamageTaken subscription of OnCreated. The guard plays on the upper
 * body's own animator layer, so it can be raised and lowered apart from the footwork.
 */
#include "game/enemies/humanoids/humanoid_controller.hpp"

#include "game/core/random_picks.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/defence/block_tags.hpp"

namespace {
constexpr float FootworkDamping = 0.1f;
constexpr Name FrontHits[]{"Armed-GetHit-F1", "Armed-GetHit-F2", "Armed-GetHit-F3",
                           "Armed-GetHit-F4", "Armed-GetHit-F5", "Armed-GetHit-F6"};
}  // namespace

void HumanoidController::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("strafeRotationSpeed", _strafeRotationSpeed);
}

void HumanoidController::OnCreated() {
  EnemyController::OnCreated();
  _health->DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) {
    if (hit.CustomData().Has<KickAttackBlockBreakTag>()) ReactToBrokenGuard();
  });
}

void HumanoidController::ReactToBrokenGuard() {
  Cry(_damage);
  _ai->BreakBlockAnimations();
}

void HumanoidController::RecoilFromBlock(const DamageValidationEventArgs& args) {
  if (args.CustomData.Has<AttackBlockedWithShieldTag>())
    _ai->BreakBlockAnimations();
  else
    Flinch("Blocked");
}

void HumanoidController::SteerFeet(Vec3 direction, float backSpeed) {
  Animator& animator = _animator->Animator();
  const float seconds = float(Time::Delta());
  const Vec3 way = Tf().DirectionToLocal(direction);
  animator.SetFloat("dir", TurnValue(Tf().Forward(), direction), SteeringDamping, seconds);
  animator.SetFloat("x", way.X, FootworkDamping, seconds);
  // Only the backward part is scaled: with backSpeed 0.5, a step straight back gives y = -0.5,
  // while a step forward keeps 1.
  animator.SetFloat("y", way.Z < 0 ? way.Z * backSpeed : way.Z, FootworkDamping, seconds);
}

void HumanoidController::Initialize(const SpawnOverrides& overrides) { TakeInitialPlace(overrides); }

bool HumanoidController::ReactsTo(const DamageTakenEventArgs& hit) {
  return EnemyController::ReactsTo(hit) && !hit.CustomData().Has<KickAttackBlockBreakTag>();
}

void HumanoidController::ReactToHit(const DamageTakenEventArgs& hit) {
  Flinch(HitAnimation(SideOf(hit.Owner)));
  TurnOnAttacker(hit);
  Alert();
}

Name HumanoidController::HitAnimation(Side side) {
  switch (side) {
    case Side::Front: return RandomItem(FrontHits);
    case Side::Back: return "Armed-GetHit-B1";
    case Side::Right: return "Armed-GetHit-R1";
    case Side::Left: return "Armed-GetHit-L1";
  }
  std::unreachable();
}

// Works as a refresh: a call during an animation that forbids blocking, or after the shield is
// gone, lowers the guard.
void HumanoidController::HoldGuard() {
  if (_equipment->IsShielded() && _animator->Is("block-allowed"))
    _animator->Play("Armed-Shield-Block", UpperBody);
  else
    DropGuard();
}

void HumanoidController::DropGuard() { _animator->Play("None", UpperBody); }

void HumanoidController::MakeHarmless(MeleeAttacker& attacker) {
  // Blows through the attacker's colliders deal 2 Strike; the weapons are handled separately
  // below, by taking away their modifiers.
  attacker.Damages = {{DamageType::Strike, TutorialDamage}};
  _equipment->DisableModifiers = true;
  // DisableModifiers must be set first, because the items are made anew here and would otherwise
  // get their modifiers again.
  for (NpcEquipment::Slot* arm : {&_equipment->RightArm(), &_equipment->LeftArm()})
    arm->Equip(arm->Data().Get());  // again, as new items without modifiers
}
