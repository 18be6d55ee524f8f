// The marble statue: scenery until it sees a foe, then a slow giant. Its blows throw the hero, and his light attacks
// recoil from its skin.
#pragma once
#include "engine/assets/template.hpp"
#include "game/enemies/controller/combo_attack.hpp"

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

  HeavyArms _arms;
  float _attackRangeNear = 1.5f, _attackRangeMid = 3;  // which combo it chooses depends on these
  float _strafeRotationSpeed = 100;
  Ptr<AudioEffect> _footStepSfx, _hitGroundSfx, _castBeginSfx, _castEndSfx;
  std::vector<Ref<ParticleSystem>> _stepSfx;  // indexed by the integer of the event "step"
  Ptr<Template> _debrisTemplate, _castVfx;
  bool _itsBoss = false;
};
