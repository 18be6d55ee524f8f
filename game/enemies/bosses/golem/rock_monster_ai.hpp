// The stone golem: a heap of rubble until it is woken. Only its legs can be hurt, and each that breaks costs the body a
// share of its health.
#pragma once
#include "engine/assets/template.hpp"
#include "game/enemies/bosses/boss_controller.hpp"
#include "game/enemies/controller/enemy_states.hpp"
#include "game/player/interaction/interactable_indicator.hpp"

class ImpulseSource;
class LaserWeapon;
class MeleeAttacker;
class ParticleSystem;

class RockMonsterAI : public BossController, public IDamager, public IHideTargetIndicator {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

  Task<> StandUp();  // after 0.5 s, even if it has noticed nobody

  void SetUpStates(StateMachine& stateMachine) override;
  void GoToInitialState(StateMachine& stateMachine) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  // rock_monster_states.cpp
  struct HeavyAttackTag;
  struct BrokenLegTag {};  // marks the only hits that hurt the body
  class State_IdleRubble;
  class State_IdleStay;
  class State_ReturnToInitialPosition;
  class State_Chase;
  class Attack;
  class State_AttackMelee;
  class State_AttackJump;
  class State_AttackLaser;

  void EachFrame() override;
  void Steer(Vec3 direction) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override { WakeUp(hit); }
  void OnDeath(const DamageTakenEventArgs& death) override;
  Task<> Crumble(DamageTakenEventArgs death);

  bool IsRubble() const;
  void SetUpLeg(::Health& leg, Ref<ParticleSystem> deathVfx);
  void BreakLeg();
  void OnAnimationEvent(const AnimationEvent& event);
  void Tread(Ref<ParticleSystem> dust, Ref<MeleeAttacker> foot) const;

  Ref<ImpulseSource> _impulse;
  Ref<LaserWeapon> _laser;
  Ref<MeleeAttacker> _hit1, _hit2, _hit3, _stepR, _stepL, _landedHit;
  float _laserRange = 5.5f;  // between its attack range and this it may use the beam
  float _maxRangeFromInitialPoint = 30;
  Ptr<AudioEffect> _legBrokenSfx, _assembling, _footStepSfx, _whooshSfx, _hit2Sfx, _hitSfx;
  Ref<ParticleSystem> _stepLVfx, _stepRVfx, _landedVfx, _hit2Vfx, _hit3Vfx;
  Ptr<Template> _jumpVfxPrefab, _hit2ShockwaveVfxPrefab;  // warn of where it will strike
  std::vector<Ref<::Health>> _legsHp;
  std::vector<Ref<ParticleSystem>> _legsDeathVfx, _slashes;  // by leg; by the integer of the event "slash"
  std::vector<Ref<Collider>> _targetColliders;               // of the legs: off while it is rubble
};
