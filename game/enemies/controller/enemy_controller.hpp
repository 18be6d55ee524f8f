// What the kinds of enemies have in common besides their states: falling, noticing, steering, flinching and dying.
#pragma once
#include <span>

#include "game/animation/character_animator.hpp"
#include "game/enemies/controller/tools/squeeze.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/states/ai_states_builder.hpp"

class AchievementIdData;

// Each kind except the hydra derives from this class, adds its states in SetUpStates and overrides the steps in
// which it differs. In most kinds animations move the body, and the NavAgent only plans the path and is moved along.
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

  Task<> Appear();  // plays "In", the entrance of a boss, who then targets the hero at any distance

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() final;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  static constexpr float SteeringDamping = 0.25f;

  // Called in every frame, in this order, even while the state machine stands still, but not while the enemy rests: see
  // EnemyRest.
  virtual void EachFrame() {}  // what its kind does in every frame, with or without a target
  void Notice();               // a calm enemy that has a target cries out and is alert
  virtual void GetAbout();     // it falls to the ground and steers along its path; some kinds fly, drift or stay

  void SqueezeThrough();  // shrinks its body where the path to its target is too narrow

  virtual void Steer(Vec3 direction);  // sets the animator's "x", by which it turns
  virtual Vec3 StepOfClip() const;     // how far its animation moved it in the last frame; zero if code moves it
  virtual bool MayNotice() const { return true; }
  virtual bool FightsAtAnyDistance() const { return false; }  // false: it is parked far from the hero, even in battle

  // Called for each hit that the enemy takes. By default it reacts to the first hit in a frame that hurts, unless that
  // was blocked or is a tick of damage over time.
  virtual bool ReactsTo(const DamageTakenEventArgs& hit);
  virtual void ReactToHit(const DamageTakenEventArgs& hit) = 0;
  virtual void OnDeath(const DamageTakenEventArgs& death);
  virtual void Collapse(const DamageTakenEventArgs& death) { _ai->ActivateRagdoll(death); }

  // For ReactsTo of a kind that reacts to blocked hits too. Call it once for each hit: a second call returns false.
  bool IsFirstHurt(const DamageTakenEventArgs& hit);
  static bool IsPhysical(const Tags& hit);
  static bool IsProjectile(Ref<SceneObject> damager);

  // For a Collapse that plays a death animation first:
  // `FallAfter(PlayDeath("Death")->WaitForTime(1), death).Detach()`.
  Ptr<ITransitionResult> PlayDeath(Name animation, float crossFade = 0.1f);
  Task<> FallAfter(Task<bool> moment, DamageTakenEventArgs death);

  bool IsInBattle() const;
  bool IsUnaware() const;                                // neither with a target nor in battle
  void TurnOnAttacker(const DamageTakenEventArgs& hit);  // if it is alive and unaware
  void WakeUp(const DamageTakenEventArgs& hit);          // the same, and it is alert at once, without a cry
  void Alert();
  void Flinch(Name animation, float exitOffset = 0.1f);  // cuts short even a locked move, unless it is Uninterruptible
  Side SideOf(Ref<SceneObject> attacker) const;

  void Cry(Ref<AudioEffect> sound) const;
  virtual void Shout(Ref<AudioEffect> sound) { Cry(sound); }  // of alarm or attack; a crowd may leave some of them out
  void Murmur() const;                                        // plays its idle sound, which moves with it
  void CryAt(Name event, Ptr<AudioEffect> sound);             // from now on, whenever an animation raises that event

  // These turn the enemy for one frame.
  void TurnTowards(Vec3 direction, float degreesPerSecond);    // at a constant speed; a zero direction changes nothing
  void EaseTowards(Vec3 direction, float degreesPerSecond);    // at that speed times the TurnValue
  void TurnIfFlagged(Vec3 direction, float degreesPerSecond);  // horizontally, while the animation sets "rotate"

  void SetInitialPlace(Vec3 place);                        // by default where it is in its first frame
  void TakeInitialPlace(const SpawnOverrides& overrides);  // from "initial-place", if that is an object

  Ref<AI> _ai;
  Ref<TargetFinder> _targetFinder;
  Ref<NavAgent> _agent;
  Ref<CharacterController> _mover;
  Ref<CharacterAnimator> _animator;
  Ref<Health> _health;
  Ref<NpcEquipment> _equipment;

  float _attackRange = 1.5f;
  // Distances to the target. The enemy stops chasing below the minimum or in attack range, and begins again above the
  // maximum and out of attack range. Archers keep a distance between the two.
  RangedFloat _chaseRange{3, 5};
  Ptr<AudioEffect> _idle, _alert, _attack, _damage, _death;
  std::string _family;
  Ptr<AchievementIdData> _killAchievement;
  Vec3 _initialPlace;  // around which it strolls

 private:
  void Fall();

  bool _hasInitialPlace = false;
  Squeeze _squeeze;
};
