// The minotaur: two heavy blows, and a ram that ends only when he runs into something.
#pragma once
#include <array>
#include <vector>

#include "game/enemies/bosses/boss_controller.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

class ImpulseSource;
class ItemData;
class ParticleSystem;
class SwingTrail;
struct WaitingPiece;

// A wall that he rams hurts and staggers him. A prop that he runs into breaks if it has a BossHitFragile.
class MinotaurAI : public BossController, public IDamager {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

  void SetUpStates(StateMachine& stateMachine) override;
  void OnCreated() override;
  void OnControllerHit(const ControllerHit& hit) override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  // minotaur_states.hpp
  struct HeavyAttackTag;
  class State_Chase;
  class State_Attack;
  class State_Ram;

  void EachFrame() override;
  void Steer(Vec3 direction) override;
  void Shout(Ref<AudioEffect> sound) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void OnAnimationEvent(const AnimationEvent& event);
  void OnDeath(const DamageTakenEventArgs& death) override;
  Task<> DropOnDeath(Ptr<WaitingPiece> piece);

  Task<> CheckForDestructibles();
  Ref<SceneObject> DestructibleInReach();

  bool IsRamming() const;
  void Trample(::Health& victim);
  void HitWall();
  Task<> EndRam(Name impact);

  Ref<ImpulseSource> _impulse;
  std::vector<Ref<MeleeAttacker>> _hitAreas;  // an animation event with an area's name makes it strike
  Ref<MeleeAttacker> _ramAttacker;
  Ref<SwingTrail> _trail;
  Ref<Transform> _checkForDestructiblesPoint;  // its x scale is the radius

  RangedFloat _ramRange{5, 7};
  float _runRotationSpeed = 30;
  Ptr<AudioEffect> _footStepSfx, _explosionSfx, _weaponSwingSfx;
  Ref<ParticleSystem> _attack1Indicator, _explosionVfx, _stepLVfx, _stepRVfx, _noseSteam, _hitWallVfx;
  std::vector<Ptr<ItemData>> _dropOnDeath;
  std::vector<Ref<SceneObject>> _disableOnDeath;

  MeleeAttacker::HitSet _set;  // whom the ram in progress has hit
  UpdateTimer _checkForDestructiblesTimer;
  std::array<Ref<Collider>, 10> _overlapBuffer;
};
