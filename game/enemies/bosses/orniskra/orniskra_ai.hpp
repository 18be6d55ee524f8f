// The Orniskra, the Oracle's bird: it struts and pecks on the ground, rages when it is hurt too often, and once it is
// half dead it rises and rains feathers of bronze.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/enemies/bosses/boss_controller.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

class AimRig;
class ParticleSystem;
class Projectile;
class SkinnedRenderer;
class SkipDetectingTarget;

// It keeps near its nest, and lands only there or on its battleground.
class OrniskraAI : public BossController, public IBlockableAttacker, public ISpawnedInitializer {
 public:
  void Blocked(DamageValidationEventArgs& args) override;
  void Initialize(const SpawnOverrides& overrides) override;  // with "appear" it comes flying

  void SetUpStates(StateMachine& stateMachine) override;
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnControllerHit(const ControllerHit& hit) override;
  void Describe(Fields& f) override;

 private:
  // orniskra_states.hpp, orniskra_flight.cpp
  struct IFlyingState;
  class State_IdleStay;
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class Flight;
  class State_FlyReturnToNest;
  class State_FlyReturnToGround;
  class State_FlyAttack;

  void EachFrame() override;
  void GetAbout() override;
  bool IsFlying() const;
  void Look();
  bool SeesTargetAhead() const;
  void MoveToGround();
  void MoveToNest();
  Vec3 WalkGoal() const;
  Vec3 FlightGoal() const;
  void TurnTo(Vec3 goal);

  bool ReactsTo(const DamageTakenEventArgs& hit) override { return IsFirstHurt(hit); }
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  Name HitAnimation(const DamageTakenEventArgs& hit) const;
  Task<> Rage();
  void ScaleDamage(float factor);
  void SelfDamageValidation(DamageValidationEventArgs& hit);
  void OnAnimationEvent(const AnimationEvent& event);
  void TellOfDeath() override;
  void Collapse(const DamageTakenEventArgs& death) override;

  float _attackRangeWidth = 1;  // a battle ends this much farther away than it begins
  float _strafeRotationSpeed = 100, _flyRotationSpeed = 300;
  int _unbreakableAfterHits = 10, _unbreakableDuration = 30, _returnToNestRange = 25;
  Ref<AimRig> _lookRig;
  Ref<Transform> _lookTarget, _initialPlaceOverride;
  Ptr<AudioEffect> _flap, _attackSwing, _step, _rage;
  std::vector<Ref<MeleeAttacker>> _attackers;  // indexed by the integer of the event "hit"
  std::vector<Ref<SkipDetectingTarget>> _additionalColliders;
  std::vector<Ref<Transform>> _flyGroundCheckers;
  Ptr<Template> _projectilePrefab, _shootIndicatorPrefab;
  Ref<Transform> _projectileSpawnPoint;
  std::vector<DamagePair> _projectileDamage;
  Ref<ParticleSystem> _rageMode;
  std::vector<Ref<SkinnedRenderer>> _skinnedMeshes;

  bool _wasGrounded = true, _isInRageMode = false;
  int _currentHitsToRage = 0, _totalHitsCount = 0;
  std::vector<Ref<SceneObject>> _projectilesDamage;  // that have hurt it in the last second, except the first
  double _lastProjectileDamageAt = -Infinity;
};
