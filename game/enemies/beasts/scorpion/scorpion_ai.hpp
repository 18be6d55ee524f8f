// The giant scorpion: charges and seizes its prey, stings, and hides behind its claws from arrows.
#pragma once
#include "game/enemies/beasts/scorpion/scorpion_tail.hpp"
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/beast.hpp"

class FootstepSensor;
class GenericPlayerTrigger;

class ScorpionAi : public EnemyController, public IBeastKind {
 public:
  static constexpr int ArrowHitsStartBlocking = 3;

  bool HasTail() const { return _tail.IsWhole(); }
  void CutTail() { _tail.Cut(); }
  bool CanGrab(CharacterBase& character) const;

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max(_farAttackRange, _attackRange); }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  // scorpion_states.hpp
  class State_Alert;
  class State_Battle;
  class State_Attack;
  class State_AttackGrab;
  class State_AttackBite;

  static constexpr int ClawsLayer = 1;

  void Steer(Vec3 direction) override;
  bool IsCharging() const;
  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void OnDeath(const DamageTakenEventArgs& death) override;

  // The shield of claws.
  void HoldClaws();
  void ObserveHitsFromArrows(const DamageValidationEventArgs& args);
  bool IsStoppedByClaws(const DamageValidationEventArgs& args) const;
  void BlockingValidation(DamageValidationEventArgs& args);

  Attackers _attackers;                    // chosen by the id in an event "hit"
  Ref<MeleeAttacker> _grabAttacker;        // only its volume is used
  Ref<Transform> _grabbedCharacterAnchor;  // where a victim is held
  Ref<GenericPlayerTrigger> _backTrigger;
  float _farAttackRange = 2.9f;
  float _strafeRotationSpeed = 100;  // degrees a second
  ScorpionTail _tail{this};

  Renderers _renderers;
  Ref<FootstepSensor> _footstepSensor;
  std::vector<Ref<SceneObject>> _deactivateOnDeath;
  Ptr<AudioEffect> _jaw, _click, _whoosh;

  int _maxGetHits = 3;  // flinches that are left until it has struck again
  int _attackedWithArrowsCount = 0;
  double _lastAttackedWithArrowTime = 0;
  bool _isBlocking = false;
};
