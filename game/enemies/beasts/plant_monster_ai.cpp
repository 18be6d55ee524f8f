/*
 * Runs a plant that sleeps in disguise until something alerts it. From its creation a named entry
 * in MoverDisabler keeps it in place, and State_Alert takes that entry off. Its far attack is a
 * jump that strikes when OnControllerHit reports the landing. On death it breaks into loose parts,
 * once nothing delays the death any longer.
 */
#include "game/enemies/beasts/plant_monster_ai.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/player/interaction/hide_detecting_target.hpp"

REGISTER_TYPE(PlantMonsterAi);

namespace {
constexpr Name PlantStances[]{"AttackIdle"};
constexpr Name PlantAttacks[]{"Attack01", "Attack02"};
constexpr Name NeverRoused = "inactive-plant";
constexpr int LandingAttacker = 2;
constexpr float TakeOffShare = 0.1f;  // of the jump, in which touching the ground is no landing
}  // namespace

const SproutController::Moves PlantMonsterAi::OwnMoves{.Walk = "Walk",
                                                       .Hit = "GotHit",
                                                       .Guard = PlantStances[0],
                                                       .Strafes = PlantStances,
                                                       .Attacks = PlantAttacks,
                                                       .FarAttack = "BigJump",
                                                       .FarAttackHitsByLanding = true,
                                                       .Size = {1, 1.5f}};

// Entering takes this object's entry off the disguise's Deactivator and leaving puts it back, so
// the two calls must stay paired and use the same key. A plant without a HideDetectingTarget just
// plays the animations.
class PlantMonsterAi::State_IdleStay : public StateOf<PlantMonsterAi, State_IdleStill> {
 public:
  State_IdleStay() : StateOf("Idle") {}

  void Enter(StateBase*) override {
    Ai()._animator->Play({.Animation = "GoToSleep", .LockLayer = true, .IgnoreLocked = true});
    if (auto disguise = Ai().Find<HideDetectingTarget>()) disguise->Deactivator.TryDeactivate(HostObject());
  }
  void Exit(StateBase*) override {
    Ai()._animator->Play({.Animation = "ComesAlive", .LockLayer = true, .IgnoreLocked = true});
    if (auto disguise = Ai().Find<HideDetectingTarget>()) disguise->Deactivator.Activate(HostObject());
  }
};

class PlantMonsterAi::State_Alert : public EnemyController::State_Alert {
  // Takes off the entry that OnCreated made. When the plant is alerted again, nothing is left of
  // it to take off.
  void Enter(StateBase*) override { Owner()->MoverDisabler.TryDeactivate(NeverRoused); }
};

PlantMonsterAi::PlantMonsterAi() : SproutController(OwnMoves) {}

void PlantMonsterAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStay>();
  stateMachine.AddState<State_Alert>();
  AddFightingStates(stateMachine);
}

void PlantMonsterAi::OnCreated() {
  // The key must be the one that State_Alert takes off, or the plant would stay rooted after it is
  // roused.
  _ai->MoverDisabler.Activate(NeverRoused);
  SproutController::OnCreated();
}

void PlantMonsterAi::OnControllerHit(const ControllerHit&) {
  // Contact at 0.08 of the jump is still the take-off and is ignored, while at 0.3 it is a
  // landing. The flag is spent on the first landing, so further contacts with the ground in the
  // same jump don't strike again.
  if (!_canJumpHit || _animator->IsNot("jump") || _animator->Animator().Current(0).NormalizedTime <= TakeOffShare)
    return;
  _canJumpHit = false;
  if (const Ref<MeleeAttacker> landing = Strikes::At(_attackers, LandingAttacker)) landing->HitColliders();
}

// Each loose part keeps the plant's size, and is destroyed with the plant.
Task<> PlantMonsterAi::FallApart(DamageTakenEventArgs death) {
  if (_ai->DeathDelayer.IsActive()) co_await Wait::Until(this, [this] { return !_ai->DeathDelayer.IsActive(); });
  _ai->ActivateRagdoll(death);
  for (const Ref<RigidBody> part : _ai->Bodies()) {
    // The part leaves its parent before it is scaled, since a local scale is relative to the
    // parent.
    part->Tf().SetParent(nullptr);
    part->Tf().SetLocalScale(Tf().LocalScale());
    // Holds a Ref and tests it, as the part may be gone before the plant is.
    Undo([object = Ref<SceneObject>(&part->Object())] {
      if (object) object->Destroy();
    });
  }
}
