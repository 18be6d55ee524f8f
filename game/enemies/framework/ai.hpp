// Makes a character an enemy, or an ally of the hero: has its side, its state machine, and functions that states use.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/animation/animator.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/tween/tween.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/core/ranged_float.hpp"
#include "game/enemies/framework/boss.hpp"
#include "game/enemies/framework/faction.hpp"
#include "game/enemies/framework/keyed_predicates.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/enemies/framework/states/state_machine.hpp"
#include "game/enemies/framework/update_timer.hpp"

class EnemyLeash;
class IAIStatesBuilder;
class NavAgent;
class NpcEquipment;
class Projectile;
class RangedWeapon;
class Scene;
class Shield;
class TargetFinder;
class Weapon;

// The IAIStatesBuilder on the same object decides what kind of enemy it is; without one it is a passive body. Each
// group below has a source file of its own.
class AI : public CharacterBase, public IFactionProvider, public ISpawnedInitializer {
 public:
  // Who and where it is (ai.cpp).
  static constexpr std::string_view ChampionOverride = "champion";
  static constexpr int DefaultWaterHealth = 0, DefaultElementalHealth = 15, DefaultPetrificationHealth = 25;
  static constexpr float CloseToPlayerMetres = 20;  // farther away it is parked by default
  static constexpr float NavMeshLinkReachMetres = 1, NavMeshLinkSkipMetres = 3;

  static const std::vector<Ref<AI>>& Instances();  // all that were created and aren't destroyed, the dead too

  ::Faction Faction() const override { return _faction; }
  void SetFaction(::Faction faction) { _faction = faction; }
  Ref<::TargetFinder> TargetFinder() const { return _targetFinder; }
  Ref<NavAgent> Mover() const { return _mover; }
  Ref<CharacterController> Controller() const { return _controller; }
  Ref<NpcEquipment> Equipment() const { return _npcEquipment; }
  ::StateMachine& StateMachine() { return _stateMachine; }
  EnemyLeash& Leash();

  int Level = 1;
  bool IsSummoned = false, IsChampion = false;
  bool CountsAsChampion() const { return _countsAsChampion; }  // rules about champions apply to it, though it isn't one
  bool IsBoss() const { return bool(Find<IBoss>()); }
  bool IsEnemy() const override { return true; }
  bool HasDetachedAgent() const;  // its agent is on an object of its own, and only plans paths
  float AttackReach() const;

  bool IsDormant() const { return _stateMachine.IsIn<IDormantState>(); }
  bool IsEmerging() const { return _stateMachine.IsIn<IEmergingState>(); }
  bool IsAttacking() const { return _stateMachine.IsIn<IAttackState>(); }
  double LastAttackStartedAt = -Infinity;

  bool CloseEnoughToPlayer() const { return _close; }  // if not, its state machine stands still; checked once a second
  void SetCloseEnoughToPlayer(bool close);
  void WakeUp() { SetCloseEnoughToPlayer(true); }
  ActivationStack DistanceCheckerEnabler, DistanceCheckerDisabler;  // the disabler makes it close at any distance
  ActivationStack MoverDisabler;                                    // no agent or root motion; animates only if seen
  ActivationStack MovementDeactivator;                              // states and controllers have to check it

  void Teleport(Vec3 position);                 // puts the agent there too, on the mesh or not
  void TeleportTo(Vec3 position);               // warps the agent, which loses its path
  void Appear() { RiseFromGround().Detach(); }  // disabled while it rises; then a monster goes for the hero
  void AppearAt(Vec3 position);
  Event<> Appearing, Appeared;

  // What it may do, sees and deals (ai_attacks.cpp).
  static constexpr float EyeHeightMetres = 1.2f;
  using AttackPermits = KeyedPredicates<AI&, SceneObject&>;  // (enemy, target): returning false forbids the attack
  static inline AttackPermits AttackVetoes, AttackTurns;
  bool MayAttack(SceneObject& target) { return AttackVetoes.All(*this, target) && AttackTurns.All(*this, target); }

  // While AttackBlocker is active, the enemy's state machine stops, its animator refuses requests without IgnoreLocked,
  // and its melee blows do no damage.
  ActivationStack AttackBlocker;
  ActivationStack TurnBlocker;
  ActivationStack TimeStopper;  // marks it as stopped in time, so it can't block; EnemyTimeStop stops it
  ActivationStack OwnSideHits;  // it hurts only its own side
  bool AttacksBlocked() const { return AttackBlocker.IsActive(); }
  bool AreAttacksBlocked() const override { return AttacksBlocked(); }
  bool TurnsBlocked() const { return TurnBlocker.IsActive(); }
  bool IsTimeStopped() const { return TimeStopper.IsActive(); }
  bool HitsOwnSide() const { return OwnSideHits.IsActive(); }

  void RotateTo(Vec3 position, float duration);                  // turns most of the way early in that time
  void RotateToTarget(Ref<SceneObject> target, float duration);  // turns more evenly, and follows a moving target
  void RotateToTarget(float duration);
  void StopTurning() { std::exchange(_rotator, {}).Kill(); }

  bool IsTargetWithin(float metres) const;
  bool SeesTarget() const;
  Ref<RangedWeapon> RangedWeaponInHand() const;
  bool HoldsRangedWeapon() const { return bool(RangedWeaponInHand()); }
  bool HasLineOfFire() const { return HasLineOfFire(RangedWeaponInHand()); }  // no ally stands in the way
  bool HasLineOfFire(Ref<RangedWeapon> weapon) const;
  bool HasLineOfFire(Ref<Transform> muzzle, Ref<Projectile> projectile) const;
  // Returns whether the timer has run out and no ally stands in the way. If one does, it shortens `cooldown`, to try
  // again soon.
  bool ReadyToShoot(UpdateTimer& timer, float& cooldown, Ref<Transform> muzzle = {}, Ref<Projectile> projectile = {});

  ExtraValuesCollection OutgoingDamageScaler{this};
  Callback<DamagePair()> FixedHitDamage;  // if set, replaces the damage and type of its hits, except kicks and ticks
  Callback<int()> FixedHitAmount;         // if set, the damage of a hit, divided among the weapon's damage types
  void ApplyOutgoingDamage(DamageValidationEventArgs& args) override;
  bool IsOwnSide(const SceneObject& target) const;
  static int ShareOfHit(int amount, const DamageValidationEventArgs& args);
  static Ref<Weapon> WeaponBehind(Ref<SceneObject> damager);  // the damager, or the weapon that shot it; may be null
  static bool IsMeleeBlow(const DamageValidationEventArgs& args);
  static bool IsDamageOverTimeTick(const Tags& hit);

  // Blocks, kicks and shoves (ai_hits.cpp).
  static constexpr float ShieldReachMetres = 1.5f;
  bool CatchesWithShield(const DamageValidationEventArgs& args) const;  // whether a projectile met its shield
  // Returns where a projectile that struck `hit` at `point` met the shield on its way to the body, or nullopt.
  static std::optional<HitInfo> ShieldCatches(std::span<const Ref<Collider>> shield, Ref<Collider> hit, Vec3 point,
                                              Vec3 flight, Vec3 body, float reach);
  static bool BreaksShieldGuard(const DamageValidationEventArgs& args);
  void KnockShieldAside();  // does nothing the second time in a frame, like PlayShieldHit
  void PlayShieldHit();
  bool GuardBrokenThisFrame() const { return _lastShieldBreakFrame == Time::Frame(); }
  std::vector<Name> ShieldHitAnimations{"Armed-Shield-Block-GetHit1", "Armed-Shield-Block-GetHit2"};

  bool BouncesKicks() const;
  void Flinch(Ref<SceneObject> attacker);  // deals one point of damage so that it reacts; never kills
  bool CanBeShoved() const;
  float ControllerRadius() const;
  MoveFlags Push(Vec3 displacement);
  Task<> Shove(Vec3 displacement, float duration, Callback<bool(MoveFlags)> step = nullptr);  // ends if step() is false

  // What its death brings (ai_rewards.cpp).
  bool DropsNothing = false;
  ExtraValuesCollection ExpScale{this}, GoldScale{this};
  int ExpReward() const { return _exp; }
  bool GivesKillLoot() const { return _faction != ::Faction::Humans && !IsSummoned && !DropsNothing; }
  static float PlayerGoldFind();
  void GiveExperience() const;
  void DropGold(Vec3 position, float goldScale) const;
  static inline Event<Vec3, Ref<Scene>> SealChance;  // (position, scene): SealData may drop a seal there
  static void DropSeal(Vec3 position, Ref<Scene> scene) { SealChance.RaiseGuarded(position, scene); }
  void RollKillLootAgain() const;  // gives no experience; nor does DropKillLootAt
  Task<> DropKillLootAt(Vec3 position, float randomizeRadius, Ref<Scene> scene, float goldScale) const;
  int DungeonStatusMask() const;
  static Ref<AI> MonsterBehind(const DamageTakenEventArgs& args);  // the AI that shot, or struck its own side; or null

  // Makes the target's enemies within the radius attack it if they have no target yet; with `force` it taunts them all.
  static void NotifyNearestEnemies(Vec3 position, SceneObject& target, float radius, bool force);
  static void NotifyNearestEnemiesAttack(SceneObject& target, float radius, bool force);
  static void NotifyNearestEnemiesLootbox(Vec3 position, SceneObject& target, bool force);
  static std::vector<Ref<AI>> PlayerAlliesNear(Vec3 position, float radius);  // only the living

  static void ResetStatics();
  void Initialize(const SpawnOverrides& overrides) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  void JoinHitHandling();
  void SetUpElementalPools();
  void SwitchDistanceChecker();
  void CheckDistance();
  void UpdateMovementEnabling(bool moverDisablerActive);
  void ResyncAgent();
  void CrossLinkInReach();
  void ChangeSides(::Faction faction);
  Task<> RiseFromGround();
  void NoticeHeroAfterRising();
  void HandOverDeath(const DamageTakenEventArgs& death);

  void HoldAnimator(bool isHeld);
  bool MayTurn() const;
  void TurnTowards(Vec3 goal, Quat from, float share);
  void ApplyFixedHit(DamageValidationEventArgs& args) const;

  void BlockingValidation(DamageValidationEventArgs& args);
  void RaiseAlarm(const DamageValidationEventArgs& args, bool caught);
  bool IsGuardingAgainst(const Tags& hit, bool caught) const;
  void BreakGuardByKick(DamageValidationEventArgs& args);
  void Block(DamageValidationEventArgs& args);
  float BlockReduction() const;
  Ref<Shield> ShieldInHand() const;
  void InternalKickReceived(const DamageTakenEventArgs& hit);

  void GiveEnemyDeathRewards(const DamageTakenEventArgs& death) const;
  void CaptureDungeonFatalHit(const DamageTakenEventArgs& hit);
  void RaiseDungeonKill(const DamageTakenEventArgs& death);
  void DamageAchievements(const DamageTakenEventArgs& hit) const;

  // Read in every frame, and so kept next to each other.
  bool _close = false, _checksDistance = false;
  double _nextDistanceCheck = 0;
  UpdateTimer _resetAgent;
  Ref<IAIStatesBuilder> _statesBuilder;
  ::StateMachine _stateMachine{this};

  ::Faction _faction;
  Ref<::TargetFinder> _targetFinder;
  Ref<NavAgent> _mover;
  Ref<CharacterController> _controller;
  Ref<NpcEquipment> _npcEquipment;
  Ref<EnemyLeash> _leash;
  Ref<SceneObject> _grassBender;  // switched off by MoverDisabler
  CullingMode _initialAnimatorCulling{};
  bool _isReady = false;  // its pools are filled, and its states initialised
  Tween _rotator;

  std::optional<bool> _knockBackKickAttacker;  // nullopt: only bosses bounce kicks
  float _knockBackForceOnKick = 2.5f;          // in metres a second
  float _notifyNearestEnemiesRadius = 10;
  std::optional<uint64_t> _lastShieldBreakFrame, _lastShieldHitFrame;
  uint64_t _lastKick = 0;

  RangedFloat _dropCoins1{25, 50}, _dropCoins2{5, 20};  // one of the two, at even odds
  int _exp = 4;
  bool _countsAsChampion = false;
  std::optional<int> _dungeonFatalStatusMask;  // the statuses at the killing hit, since death ends them
};
