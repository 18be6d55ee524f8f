// The giant worm: lies under the ground until somebody comes near, and then fights from where it has risen.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/beast.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"

class GiantWormAi : public EnemyController, public IBlockableAttacker, public IBeastKind {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  void GoToInitialState(StateMachine& stateMachine) override;
  Ptr<AudioEffect> AlertSound() const override { return _alert; }
  void Blocked(DamageValidationEventArgs&) override { Flinch("GotHitHead"); }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  class State_Hidden;
  class State_Idle;
  class State_Appear;
  class State_Alert;
  class State_Battle;
  class State_Attack;
  class State_LeashReturn;

  bool MayNotice() const override;
  void GetAbout() override;
  void ShowItself(bool isShown);
  Task<> Rise();
  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void Collapse(const DamageTakenEventArgs& death) override { Topple(death).Detach(); }
  Task<> Topple(DamageTakenEventArgs death);

  Attackers _attackers;         // of the bite; the event "hit" has the index
  Attackers _attack2Attackers;  // of the sweep, in which all of them strike
  RangedFloat _aoeCooldown{15, 20};
  UpdateTimer _aoeTimer;
  float _strafeRotationSpeed = 100;  // degrees a second

  Ptr<AudioEffect> _sweep, _roar;
  std::vector<Ptr<AudioEffect>> _appear;
  Ptr<Template> _appearIndicator, _appearVfx;
  std::vector<Ref<SceneObject>> _hideWhenHidden, _deactivateOnDeath;
  Ref<Collider> _disableOnRagdoll;

  Ref<Transform> _ikTarget;  // at which its body aims
  float _ikMoveSpeed = 10;
};
