// The marble statue: scenery until it sees a foe, then a slow giant whose blows throw the hero and whose skin stops
// his.
#pragma once
#include "engine/assets/template.hpp"
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/strikes.hpp"

class ImpulseSource;
class MeleeWeapon;
class ParticleSystem;

class MarbleStatueAI : public EnemyController, public ISpawnedInitializer, public IDamager {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max({_attackRange, _attackRangeNear, _attackRangeMid}); }
  void Initialize(const SpawnOverrides& overrides) override { _itsBoss = overrides.Has("boss"); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  // marble_statue_states.cpp
  class State_IdleStay;
  class State_Battle;
  class State_Attack;
  class State_Cast;

  void Steer(Vec3 direction) override;
  void StoneSkin(DamageValidationEventArgs& hit);
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void OnAnimationEvent(const AnimationEvent& event);
  void OnDeath(const DamageTakenEventArgs& death) override;
  Task<> Crumble(DamageTakenEventArgs death);

  Attackers _attackers;
  Ref<MeleeWeapon> _weapon;
  Ref<ImpulseSource> _cameraShaker;
  float _attackRangeNear = 1.5f, _attackRangeMid = 3;  // below its attack range they part the combos
  RangedFloat _attackRate{2, 5};
  float _strafeRotationSpeed = 100;
  Ptr<AudioEffect> _footStepSfx, _hitGroundSfx, _castBeginSfx, _castEndSfx;
  std::vector<Ref<ParticleSystem>> _hitParticles;  // each is named by the integer of its "hit"
  std::vector<Ref<ParticleSystem>> _stepSfx;       // in the order of those of "step"
  Ptr<Template> _debrisTemplate, _castVfx;

  float _minAttackCooldown = 0;  // for the next pause only
  bool _itsBoss = false;
};
