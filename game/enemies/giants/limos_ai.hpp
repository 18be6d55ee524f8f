// The Limos, a gaunt giant that stays in its lair. It swipes, leaps, seizes its victims and drains life.
#pragma once
#include "engine/assets/template.hpp"
#include "game/enemies/controller/enemy_controller.hpp"

class ImpulseSource;
class MeleeAttacker;
class ParticleSystem;

// Its agent is on the same object, where RootMotion finds it. State_ReturnToIdle replaces EnemyLeash, which would blind
// it on the way home.
class LimosAI : public EnemyController, public IDamager {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

  void SetUpStates(StateMachine& stateMachine) override;
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  // limos_states.hpp
  struct IUnflinching;
  class State_ReturnToIdle;
  class State_Battle;
  class State_Attack;
  class AimedMove;
  class State_JumpAway;
  class State_JumpAttack;
  class State_GrabAndBite;
  class State_Leech;

  bool FightsAtAnyDistance() const override { return true; }  // or an archer could shoot it dead while it is parked
  void EachFrame() override;
  void Steer(Vec3 direction) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void Collapse(const DamageTakenEventArgs& death) override;

  Ref<ImpulseSource> _impulse;
  Ref<MeleeAttacker> _meleeAttacker, _landedAttacker, _lifeSteelAttacker, _grabAttacker;
  Ref<Transform> _grabPosition;
  RangedFloat _jumpRange{6, 10}, _leechRange{1, 7};
  float _jumpFlyFallbackDuration = 2;  // seconds in the air
  float _maxRangeFromInitialPosition = 0;
  Ref<Transform> _initialPoint;  // its home; null: where it first stands
  Ptr<AudioEffect> _jumpSfx, _landedSfx, _lifeLeech, _eating, _sniffing, _bite;
  Ptr<Template> _jumpIndicatorTemplate, _leechIndicatorTemplate, _leechAreaVfxTemplate;
  Ref<ParticleSystem> _landedVfx;
};
