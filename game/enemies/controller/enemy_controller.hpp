// What all kinds of enemies have in common beside their states: falling, noticing, steering, flinching and dying.
#pragma once
#include <span>

#include "game/animation/character_animator.hpp"
#include "game/enemies/controller/tools/squeeze.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/states/ai_states_builder.hpp"

class AchievementIdData;

// A kind derives from it, adds its states in SetUpStates and overrides the steps in which it differs. Its body moves by
// its animations; the agent only plans the way, and is dragged along.
class EnemyController : public Component, public IAIStatesBuilder {
 public:
  // enemy_states.hpp
  class AIStateBase;
  class BattleState;
  template <class Kind, class Base> class StateOf;
  class State_IdleStay;
  class State_IdleStill;
  class State_IdleWalk;
  class State_Alert;
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class State_LeashReturn;
  // melee_states.hpp
  class MeleeBattle;
  class TimedBattle;
  class MeleeAttack;
  // combo_attack.hpp
  class ComboBattle;
  class ComboAttack;

  enum class Side { Front, Back, Right, Left };

  // How far to turn for a direction: 1 for each 45 degrees to the right, at most 2 either way; -2 for straight behind.
  static float TurnValue(Vec3 forward, Vec3 direction);
  static float AngleTo(Vec3 forward, Vec3 direction) { return -SignedAngle(direction, forward, Vec3::Up); }

  void GoToInitialState(StateMachine& stateMachine) override;  // State_IdleStay
  const std::string& Family() const override { return _family; }
  float AttackReach() const override { return _attackRange; }

  Task<> Appear();  // the entrance of a guardian or boss, by "In"; then it goes for the hero, however far he is

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() final;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  static constexpr float SteeringDamping = 0.25f;

  // In every frame, in this order, also while the machine stands still.
  virtual void EachFrame() {}  // what its kind sees to, whether or not it notices anybody
  void Notice();               // a calm one that has a target cries out and is alert
  virtual void GetAbout();     // the ground carries it, and it steers along its path; others fly, drift or stay

  void SqueezeThrough();  // where the way to its target is too narrow for it

  virtual void Steer(Vec3 direction);  // by the animator's "x"
  virtual Vec3 StepOfClip() const;     // that has moved it in this frame; none if code moves it
  virtual bool MayNotice() const { return true; }
  virtual bool FightsAtAnyDistance() const { return false; }  // else it is parked far from the hero, in battle too

  // For each hit that it takes.
  virtual bool ReactsTo(const DamageTakenEventArgs& hit);  // the frame's first that hurts, unless a tick or blocked
  virtual void ReactToHit(const DamageTakenEventArgs& hit) = 0;
  virtual void OnDeath(const DamageTakenEventArgs& death);
  virtual void Collapse(const DamageTakenEventArgs& death) { _ai->ActivateRagdoll(death); }

  bool IsFirstHurt(const DamageTakenEventArgs& hit);  // ReactsTo for a kind that minds blocked hits too; ask it once
  static bool IsPhysical(const Tags& hit);
  static bool IsProjectile(Ref<SceneObject> damager);

  // A Collapse that shows a death first: `FallAfter(PlayDeath("Death")->WaitForTime(1), death).Detach()`.
  Ptr<ITransitionResult> PlayDeath(Name animation, float crossFade = 0.1f);
  Task<> FallAfter(Task<bool> moment, DamageTakenEventArgs death);

  bool IsInBattle() const;
  bool IsUnaware() const;                                // neither with a target nor in battle
  void TurnOnAttacker(const DamageTakenEventArgs& hit);  // if it is alive and unaware
  void WakeUp(const DamageTakenEventArgs& hit);          // the same, and it is alert at once, without a cry
  void Alert();
  void Flinch(Name animation, float exitOffset = 0.1f);  // cuts short whatever it does
  Side SideOf(Ref<SceneObject> attacker) const;

  void Cry(Ref<AudioEffect> sound) const;
  virtual void Shout(Ref<AudioEffect> sound) { Cry(sound); }  // of alarm or attack, which a crowd may spare the player
  void Murmur() const;                                        // its idle sound, which goes with it
  void CryAt(Name event, Ptr<AudioEffect> sound);             // from now on, whenever an animation tells that event

  // One frame's turn.
  void TurnTowards(Vec3 direction, float degreesPerSecond);    // at an even speed; towards nothing it keeps its heading
  void EaseTowards(Vec3 direction, float degreesPerSecond);    // at that speed times the TurnValue
  void TurnIfFlagged(Vec3 direction, float degreesPerSecond);  // level, while a state raises "rotate"

  void SetInitialPlace(Vec3 place);                        // else that of its first frame
  void TakeInitialPlace(const SpawnOverrides& overrides);  // from "initial-place", if that is an object

  Ref<AI> _ai;
  Ref<TargetFinder> _targetFinder;
  Ref<NavAgent> _agent;
  Ref<CharacterController> _mover;
  Ref<CharacterAnimator> _animator;
  Ref<Health> _health;
  Ref<NpcEquipment> _equipment;

  float _attackRange = 1.5f;
  RangedFloat _chaseRange{3, 5};  // a chase ends below it, a battle above it
  Ptr<AudioEffect> _idle, _alert, _attack, _damage, _death;
  std::string _family;
  Ptr<AchievementIdData> _killAchievement;
  Vec3 _initialPlace;  // around which it strolls

 private:
  void Fall();

  bool _hasInitialPlace = false;
  Squeeze _squeeze;
};
