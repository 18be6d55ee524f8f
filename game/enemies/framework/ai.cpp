/*
 * Carries an enemy from its creation to its death. OnCreated lets the states builder fill the
 * state machine and subscribes to the blockers and to damage; the first frame fills the elemental
 * pools and enters the initial state. After that OnFrame steps the machine while _close is set,
 * which the distance check decides together with the FarAway entry in MoverDisabler. HandOverDeath
 * shuts down movement, targeting and colliders before the rewards are given.
 */
#include "game/enemies/framework/ai.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/health/elemental_health.hpp"
#include "game/combat/weapons/equipment.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/enemies/framework/root_motion.hpp"
#include "game/enemies/framework/states/ai_states_builder.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(AI);
START_UP(ResetStatics, &AI::ResetStatics);

namespace {
constexpr double DistanceCheckSeconds = 1, AgentResyncSeconds = 1;
constexpr Name FarAway = "distance";

std::vector<Ref<AI>> instances;

// A pool that the enemy lacks is skipped. Without a maximum, as for EarthHealth, the pool keeps
// its own and is only refilled.
template <class Pool> void FillPool(const AI& enemy, std::optional<int> maximum) {
  const Ref<Pool> pool = enemy.Find<Pool>();
  if (!pool) return;
  if (maximum) pool->SetMaxValue(*maximum);
  Guarded(&enemy, [&] { pool->Restore(); });
}
}  // namespace

// These belong to no single AI, so destroying the enemies would leave the predicates and the
// SealChance handlers in place.
void AI::ResetStatics() {
  instances.clear();
  AttackVetoes.Clear();
  AttackTurns.Clear();
  SealChance.Clear();
}

const std::vector<Ref<AI>>& AI::Instances() { return instances; }

void AI::Describe(Fields& f) {
  CharacterBase::Describe(f);
  f("faction", _faction);
  f("targetFinder", _targetFinder, Fill::Self);
  f("mover", _mover);
  f("controller", _controller);
  f("equipment", _npcEquipment);
  f("grassBender", _grassBender);
  f("dropCoins1", _dropCoins1);
  f("dropCoins2", _dropCoins2);
  f("exp", _exp);
  f("dropsNothing", DropsNothing);
  f("countsAsChampion", _countsAsChampion);
  f("knockBackKickAttacker", _knockBackKickAttacker);
  f("knockBackForceOnKick", _knockBackForceOnKick);
  f("shieldHitAnimations", ShieldHitAnimations);
  f("notifyNearestEnemiesRadius", _notifyNearestEnemiesRadius);
}

void AI::OnCreated() {
  instances.push_back(this);
  Leash();
  // MayTurn is asked only when a turn begins, so a turn already under way has to be killed here
  // and in the two handlers below.
  FrozenChanged.Add(this, [this](CharacterBase&) { StopTurning(); });
  PetrifiedChanged.Add(this, [this](CharacterBase&) { StopTurning(); });
  TurnBlocker.StateChanged.Add(this, [this](bool) { StopTurning(); });
  AttackBlocker.StateChanged.Add(this, &AI::HoldAnimator);
  CharacterBase::OnCreated();

  // Leaves the links to CrossLinkInReach, which waits for the body to get there.
  if (HasDetachedAgent()) _mover->CrossesLinks = false;
  _animator->Initialize();
  // Saved before UpdateMovementEnabling runs, since that may replace it with Complete at once.
  _initialAnimatorCulling = _animator->Animator().Culling;
  MoverDisabler.StateChanged.Add(this, &AI::UpdateMovementEnabling);
  // Called by hand because a disabler that became active before the subscription won't announce
  // itself again.
  UpdateMovementEnabling(MoverDisabler.IsActive());

  _statesBuilder = Find<IAIStatesBuilder>();
  // A passive body gets no states, no hit or death handling and no distance checks.
  if (!_statesBuilder) return;
  _stateMachine.BeginInitialize(this, &Object());
  _statesBuilder->SetUpStates(_stateMachine);
  _health->Death.Add(this, &AI::HandOverDeath);
  JoinHitHandling();
  DistanceCheckerEnabler.StateChanged.Add(this, [this](bool) { SwitchDistanceChecker(); });
  DistanceCheckerDisabler.StateChanged.Add(this, [this](bool) { SwitchDistanceChecker(); });
  if (_grassBender) _grassBender->SetActive(false);
}

void AI::JoinHitHandling() {
  _health->DamageTaken.Add(this, &AI::CaptureDungeonFatalHit);
  _health->DamageValidation.Add(DamageValidationId::Blocking, this, &AI::BlockingValidation);
  _health->DamageTaken.Add(this, &AI::InternalKickReceived);
  _health->DamageTaken.Add(this, &AI::DamageAchievements);
}

void AI::OnFirstFrame() {
  if (std::exchange(_isReady, true)) return;  // it has risen from the ground
  SetUpElementalPools();
  if (!_statesBuilder) return;
  _stateMachine.EndInitialize();
  _statesBuilder->GoToInitialState(_stateMachine);
}

void AI::SetUpElementalPools() {
  FillPool<WaterHealth>(*this, DefaultWaterHealth);
  FillPool<FireHealth>(*this, DefaultElementalHealth);
  FillPool<ElectroHealth>(*this, DefaultElementalHealth);
  FillPool<ColdHealth>(*this, DefaultElementalHealth);
  FillPool<AirHealth>(*this, DefaultElementalHealth);
  FillPool<EarthHealth>(*this, std::nullopt);
  FillPool<PetrificationHealth>(*this, DefaultPetrificationHealth);
}

void AI::OnEnabled() {
  CharacterBase::OnEnabled();
  DistanceCheckerEnabler.Activate(this);
}

void AI::OnDisabled() {
  CharacterBase::OnDisabled();
  DistanceCheckerEnabler.TryDeactivate(this);
}

void AI::OnDestroyed() {
  // The last entry fills the gap, which saves shifting the others but changes their order: a, b,
  // c, d without b becomes a, d, c. Code that walks Instances() must not destroy enemies on the
  // way.
  if (auto entry = std::ranges::find(instances, Ref<AI>(this)); entry != instances.end()) {
    *entry = instances.back();
    instances.pop_back();
  }
  CharacterBase::OnDestroyed();
}

void AI::Initialize(const SpawnOverrides& overrides) {
  Leash().ApplyOverrides(overrides);
  if (auto* radius = overrides.Find("_notifyNearestEnemiesRadius")) _notifyNearestEnemiesRadius = radius->Float;
  if (auto* faction = overrides.Find("faction"))
    if (auto* side = faction->PlainObject.As<::Faction>()) ChangeSides(*side);
  // These two flags can only be switched on by the overrides, whereas IsChampion is set either way
  // and becomes false without its entry.
  IsSummoned |= overrides.Has("summoned");
  DropsNothing |= overrides.Has("no-drop");
  auto* champion = overrides.Find(ChampionOverride);
  IsChampion = champion && champion->Bool;
  if (auto* level = overrides.Find("level")) Level = level->Int;
  if (overrides.Has("DistanceCheckerDisabler")) DistanceCheckerDisabler.Activate("DistanceCheckerDisabler");
  if (overrides.Has("skeleton-appear-from-ground")) Appear();  // last: handlers of Appearing may use what is set above
}

void AI::ChangeSides(::Faction faction) {
  _faction = faction;
  // The order matters: this call covers the children too, so the layers of the controller and the
  // weapons have to be laid over it afterwards.
  Object().SetLayer(faction.AllyLayer(), true);
  Object().SetLayer(faction.AllyControllerLayer());
  for (auto model : FindAllBelow<::Equipment>()) model->Object().SetLayer(faction.AllyWeaponLayer(), true);
}

EnemyLeash& AI::Leash() {
  // Added on first use, so it doesn't matter whether OnCreated or another caller asks first.
  if (!_leash) _leash = &Object().FindOrAdd<EnemyLeash>();
  return *_leash;
}

bool AI::HasDetachedAgent() const { return _mover && &_mover->Object() != &Object(); }

float AI::AttackReach() const {
  auto builder = Find<IAIStatesBuilder>();
  return builder ? builder->AttackReach() : 0;
}

void AI::OnFrame() {
  // Has to come before the return for parked enemies, or they would never notice that the hero has
  // come near.
  if (_checksDistance && Time::Now() >= _nextDistanceCheck) CheckDistance();
  if (_resetAgent.IsFired(AgentResyncSeconds)) ResyncAgent();
  if (!_close) return;  // parked: its agent is off, and its machine stands still

  CrossLinkInReach();
  if (FinisherHold.IsActive())
    StopTurning();
  else if (_statesBuilder && !AttacksBlocked())
    _stateMachine.Update();
}

void AI::SwitchDistanceChecker() {
  // HandOverDeath disables the enemy, which takes back DistanceCheckerEnabler; without this return
  // the corpse would be woken and its mover released.
  if (Dying()) return;
  _checksDistance = DistanceCheckerEnabler.IsActive() && !DistanceCheckerDisabler.IsActive();
  if (_checksDistance)
    CheckDistance();
  else
    WakeUp();
}

void AI::CheckDistance() {
  _nextDistanceCheck = Time::Now() + DistanceCheckSeconds;
  const Ref<Player> hero = Facade::Player;
  // At 19.9 metres it is awake, at exactly 20 it is parked. Without a hero only a return to its
  // leash keeps it awake.
  const bool isNear = hero && Distance(hero->Tf().Position(), Tf().Position()) < CloseToPlayerMetres;
  SetCloseEnoughToPlayer(isNear || Leash().IsReturning());
}

void AI::SetCloseEnoughToPlayer(bool close) {
  _close = close;
  if (close)
    MoverDisabler.TryDeactivate(FarAway);
  else
    MoverDisabler.Activate(FarAway);
}

void AI::UpdateMovementEnabling(bool moverDisablerActive) {
  if (_mover) _mover->SetEnabled(!moverDisablerActive);
  if (_grassBender) _grassBender->SetActive(!moverDisablerActive);
  if (auto rootMotion = FindBelow<RootMotion>()) rootMotion->SetEnabled(!moverDisablerActive);
  _animator->Animator().Culling = moverDisablerActive ? CullingMode::Complete : _initialAnimatorCulling;
}

// Puts the agent back at the enemy's body. The agent follows the body but can't leave the mesh, so it stays behind when
// the body drops from a ledge or is thrown over a wall.
void AI::ResyncAgent() {
  // An agent that is off must stay off, or the last line would undo MoverDisabler once a second.
  if (!_mover || !_mover->Enabled()) return;
  _mover->SetEnabled(false);
  _mover->Tf().SetPosition(Tf().Position());
  _mover->SetEnabled(true);
}

// Takes the agent across a link once the body is within 1 metre of its start. Height is ignored: a
// start 0.8 metres away and 2 metres up is in reach. Only the agent jumps; the body isn't moved
// here. With the target within 3 metres links are left alone.
void AI::CrossLinkInReach() {
  if (!HasDetachedAgent() || !_mover->IsOnMesh() || IsTargetWithin(NavMeshLinkSkipMetres)) return;
  const LinkOnPath current = _mover->CurrentLink();
  const LinkOnPath link = current.IsValid ? current : _mover->NextLink();
  if (!link.IsValid || Length(Flat(link.Start - Tf().Position())) > NavMeshLinkReachMetres) return;

  // Read before the jump, because a warp loses the path.
  const Vec3 destination = _mover->Destination();
  if (current.IsValid)
    _mover->CompleteLink();
  else
    _mover->Warp(link.End);
  _mover->SetDestination(destination);
}

void AI::Teleport(Vec3 position) {
  Tf().SetPosition(position);
  if (!_mover) return;
  // Remembered so that teleporting a parked enemy doesn't switch its agent on.
  const bool wasEnabled = _mover->Enabled();
  _mover->SetEnabled(false);
  _mover->Tf().SetPosition(position);
  _mover->SetEnabled(wasEnabled);
}

void AI::TeleportTo(Vec3 position) {
  Tf().SetPosition(position);
  if (_mover && _mover->Enabled()) _mover->Warp(position);
}

void AI::AppearAt(Vec3 position) {
  Teleport(position);
  Appear();
}

Task<> AI::RiseFromGround() {
  // An enemy that rises as soon as it is spawned is disabled before its first frame, which would come too late.
  OnFirstFrame();
  _animator->SetLocked(false);
  SetEnabled(false);
  Appearing.RaiseGuarded();
  const AnimationData rising{
      .Animation = "In", .LockLayer = true, .CrossFade = 0, .ExitFixedTimeOffset = 0.2f, .IgnoreLocked = true};
  co_await _animator->Play(rising)->ExitSuccess();
  if (!Alive() || !_health->IsAlive()) co_return;  // an enemy that was killed as it rose must not fight on

  SetEnabled(true);
  // Comes before Appeared, so that its handlers can already find the target.
  NoticeHeroAfterRising();
  Appeared.RaiseGuarded();
}

void AI::NoticeHeroAfterRising() {
  if (_faction != ::Faction::Monsters || !Facade::Player) return;
  SceneObject& hero = Facade::Player->Object();
  // Passes over the hero only if he is in range and the finder delays its notice of him. Out of
  // range he becomes the target at once.
  if (!_targetFinder->IsInRange(hero) || !_targetFinder->DelaysNotice(&hero)) _targetFinder->SetTarget(&hero);
}

void AI::HandOverDeath(const DamageTakenEventArgs& death) {
  // Ends OnFrame too, and with it the state machine and the distance checks.
  SetEnabled(false);
  StopTurning();
  if (_mover) {
    _mover->SetEnabled(false);
    // A detached agent has an object of its own, which would otherwise stay behind when the body
    // moves or is removed.
    if (HasDetachedAgent()) _mover->Tf().SetParent(&Tf());
  }
  _targetFinder->SetEnabled(false);
  for (auto collider : FindAll<Collider>()) collider->SetEnabled(false);
  GiveEnemyDeathRewards(death);
  RaiseDungeonKill(death);
}
