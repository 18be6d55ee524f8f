// The demon dog: circles its prey, barks and breathes fire, and darts in to bite.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/beast.hpp"

class ParticleSystem;

class DemonDogAi : public EnemyController, public IBeastKind {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  Ptr<AudioEffect> AlertSound() const override { return _alert; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  class State_Chase;
  class State_Battle;
  class State_Attack;

  void Steer(Vec3 direction) override;
  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  Task<> BreatheFire();

  Renderers _renderers;
  Attackers _attackers;
  float _strafeRotationSpeed = 100, _strafeRotationSpeedBattle = 40;  // degrees a second
  Ptr<AudioEffect> _bark, _click, _flame;
  std::vector<Ref<ParticleSystem>> _flameParticles;
  Ref<SceneObject> _flameTrigger;  // active while the fire burns

  UpdateTimer _moveChangeSpeedTimer;
  bool _randomMoveSpeed = false;  // which of its two gaits it is in
};
