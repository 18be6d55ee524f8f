// The weeper: a ghost that drifts straight at its prey and strikes all foes around it. Plain weapons pass through it.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/ghosts/ghost.hpp"

class Light;
class MeleeAttacker;
class ParticleSystem;

// It has no agent and doesn't fall. Its states set where it goes, and flags of its animations when it may move.
class WeeperAi : public EnemyController, public Ghost {
 public:
  WeeperAi() : Ghost("Ignored", PlainHits::PassThrough) {}

  void SetUpStates(StateMachine& stateMachine) override;
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  class State_IdleWalk;
  class State_Chase;
  class State_Battle;
  class State_AttackMelee;
  class State_LeashReturn;

  bool IsReturning() const;
  bool MayNotice() const override { return !IsReturning(); }
  void GetAbout() override;
  void Drift();
  void IgnoreSteel(DamageValidationEventArgs& hit);
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void Collapse(const DamageTakenEventArgs& death) override;

  void FadeLight(float intensity);
  void EndCast();

  std::vector<Ref<SceneObject>> _randomObjects;
  float _idleWalkRadius = 5, _rotationSpeed = 100;
  Ref<ParticleSystem> _meleeAttackVfx;
  Ref<MeleeAttacker> _meleeAttacker;
  Ref<Light> _meleeAttackLight;

  Vec3 _destination;
  Tween _lightFade;
};
