/*
 * Prepares an archer and gives its states what they share: the manner of its kind, its spawn
 * options and a few questions about its situation. Spawned with "stay", it becomes a sentry that
 * holds its initial place, with a chase range and sight of its own. On the first frame it notes
 * its plain scale, from which a staff then enlarges it.
 */
#include "game/enemies/humanoids/archers/archer_ai.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/humanoids/archers/archer_states.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ArcherAI);

namespace {
constexpr RangedFloat SentryBand{0, 30};
constexpr float SentrySightMetres = 20, AtPostMetres = 0.25f;
}  // namespace

const ArcherAI::Manner& ArcherAI::KindsManner() const {
  static constexpr Name Idles[]{"Turn-Right",   "Turn-Left",    "Idle Examine", "Idle Looking", "Idle Looking",
                                "Neutral Idle", "Neutral Idle", "Neutral Idle", "Neutral Idle", "Neutral Idle"};
  // Static, because a reference to it is returned.
  static constexpr Manner Plain{
      .Idles = Idles, .StaffEnlargement = 0.1f, .AttackCryChance = 0.3f, .TurnsWhileWaiting = false};
  return Plain;
}

void ArcherAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walking"));
  stateMachine.AddState<State_IdleStay>(KindsManner().Idles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_RunTo>();
  stateMachine.AddState<State_LeashReturn>();
}

void ArcherAI::Describe(Fields& f) {
  HumanoidController::Describe(f);
  f("shootRate", _shootRate);
  f("backSpeed", _backSpeed);
  f("keepPosition", _keepPosition);
}

void ArcherAI::Initialize(const SpawnOverrides& overrides) {
  // The base goes first, so that the sentry's values below are the last to be set.
  HumanoidController::Initialize(overrides);
  if (!overrides.Has("stay")) return;
  _keepPosition = true;
  _chaseRange = SentryBand;
  _targetFinder->SetRange(SentrySightMetres);
}

void ArcherAI::OnFirstFrame() {
  HumanoidController::OnFirstFrame();
  // Must be noted before the call below, which may already enlarge the archer.
  _plainScale = Tf().LocalScale();
  OnRightArmChanged();
  _equipment->RightArm().EquippedItemChanged.Add(this, [this](IEquipmentSlot&) { OnRightArmChanged(); });
}

void ArcherAI::OnRightArmChanged() {
  // Reckoned from the plain scale, so changing staffs doesn't add up: a scale of 1 becomes 1.1
  // each time.
  if (_equipment->IsStaff()) Tf().SetLocalScale(_plainScale + Vec3::One * KindsManner().StaffEnlargement);
}

void ArcherAI::RunTo(Vec3 destination) {
  State_RunTo* running = _ai->StateMachine().FindState<State_RunTo>();
  // Set before the switch, so that the state finds its destination as it begins. SetUpStates must
  // have added that state by then.
  running->Destination = destination;
  _ai->StateMachine().GoTo(running);
}

bool ArcherAI::IsRunning() const { return _ai->StateMachine().IsIn<State_RunTo>(); }

// A distance of up to 0.25 still counts as being at its post, so it needn't stand on the exact
// point.
bool ArcherAI::IsOffPost() const { return _keepPosition && Distance(Tf().Position(), _initialPlace) > AtPostMetres; }

void ArcherAI::Loose(WeaponBow& bow) { bow.Shoot(); }

bool ArcherAI::ShowsAimIndicator() const {
  // On the side of Humans no indicator is shown, whatever the setting says.
  return _ai->Faction() != Faction::Humans && Facade::Storage->SharedStorage->Settings.MagesAttackIndicators;
}
