// One head of the hydra on its long neck. It has health of its own: when that is gone the head falls off, and the stump
// hangs there until the end of the fight.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/ranged_float.hpp"
#include "game/enemies/bosses/hydra/hydra_splash.hpp"
#include "game/enemies/framework/states/state_machine.hpp"

class AI;
class AnimatorEvents;
class CachedBounds;
class GenericPlayerTrigger;
class ImpulseSource;
class MeleeAttacker;
class ParticleSystem;
class PoseConstraint;
class Projectile;
class Renderer;
class RigidBody;

// No animation poses the neck. States move two goals, one for the head and one for the middle of the neck, and a
// ReachingChain lays the neck through them. The up axis of the head's goal points where the head bites. Its forward
// axis points down while the head looks straight ahead.
//
// HydraAi sends heads into their attacks, and waits until they are back in State_Idle.
class HydraHead : public Component {
 public:
  class State_Base;
  class State_Wander;
  class State_Idle;
  class State_DeadIdle;
  class State_HeadBiteAttack;
  class State_HeadBiteStun;
  class State_SwingHeadAttack;
  class State_HeadShootAttack;

  ::Health& Health() const { return *_health; }
  ::StateMachine& StateMachine() { return _stateMachine; }
  ::Animator& Animator() const { return *_animator; }
  bool IsBusy() const;                 // it lives and isn't idle
  Ref<Transform> LookTarget() const;   // the hydra's target, or the hero if it has none
  void LookAt(const Transform& what);  // moves the look point there at once

  void OnCreated() override;
  void OnFrame() override { _stateMachine.Update(); }
  void OnDisabled() override { EndAttack(); }
  void Describe(Fields& f) override;

 private:
  // The settings of the states.
  struct Wandering {
    Ref<CachedBounds> HeadMoveArea, NeckMoveArea;  // a calm head has the rotation of HeadMoveArea
    float Acceleration = 1, MoveSpeed = 1, ReachTargetThresholdDistance = 1;
    void Describe(Fields& f);
  };
  struct Stump : Wandering {
    std::vector<Ref<CachedBounds>> HeadPath, NeckPath;  // the stump sinks through these
    float PathDuration = 1;
    void Describe(Fields& f);
  };
  struct Bite {
    Ref<Transform> Root;  // where the neck grows out of the body
    float PrepareMoveSpeed = 5, AttackMoveSpeed = 10, NeckAttackHeight = 10;
    float FastExitProbability = 0.5f;
    Ptr<Template> AttackIndicator;
    HydraSplash Landing;
    void Describe(Fields& f);
  };
  struct Stun {
    float NeckMoveSpeedForward = 5, NeckMoveSpeedBackward = 2;
    float NeckMoveForwardDuration = 3, NeckMoveBackwardDuration = 1;
    float InitialDelay = 1, RestoreDuration = 1;
    RangedFloat LoopsCount{1, 5};
    Ptr<Template> WaterRipples;
    Ptr<AudioEffect> WaterSplash;
    void Describe(Fields& f);
  };
  struct Swing {
    float PrepareDuration = 2, AttackDuration = 1;
    HydraSplash Landing;
    Ptr<Template> WaterRipples;
    Ptr<AudioEffect> WaterDragSfx;
    void Describe(Fields& f);
  };
  struct Shot {
    Ref<Transform> ProjectilePosition;
    Ptr<Template> ProjectileTemplate;
    float ShootForce = 5;
    Ptr<AudioEffect> ShootSfx;
    Ptr<Template> ShootIndicator;
    void Describe(Fields& f);
  };

  void SetUpStates();
  void FallOff();
  void ShowAsLiving(bool isLiving);

  void FadeLook(float towards, float perSecond);
  void MoveLookPoint();
  void PlayState(Name state);  // on the animator's layer that has this state
  void Cry();

  // The routine of an attack may outlive the attack's state: a head that is cut off in mid-sweep finishes the sweep.
  // EndAttack cancels the token: at the next attack, when the head is disabled, and when some states are left.
  CancelToken BeginAttack();
  void EndAttack();
  Tween Glide(Transform& goal, Vec3 to, double seconds);
  Tween TurnHead(Quat to, double seconds);

  Ref<::Health> _health;
  Ref<::Animator> _animator;
  Ref<AnimatorEvents> _events;
  Ref<Transform> _headTarget, _rootNeckTarget, _lookAtTarget;
  Ref<PoseConstraint> _lookAtRig;
  float _lookAtSpeed = 5;  // per second: metres that the look point moves, and change of the rig's weight
  Ref<GenericPlayerTrigger> _trigger;
  Wandering _idle;
  Stump _deadIdle;
  Bite _biteAttack;
  Stun _biteAttackStun;
  Swing _swingHeadAttack;
  Shot _shootAttack;

  std::vector<Ref<RigidBody>> _bodies;
  std::vector<Ref<Renderer>> _aliveRenderers, _deadRenderers;
  Ref<SceneObject> _choppedHeadRigRoot, _choppedHeadOriginalBone, _aliveHeadRootBone;
  Ref<ParticleSystem> _choppedHeadVfx;
  Ref<MeleeAttacker> _biteAttacker;
  Ref<ImpulseSource> _biteCameraImpulse;
  Ptr<AudioEffect> _death, _attack;

  ::StateMachine _stateMachine{this};
  Ref<AI> _owner;
  Vec3 _initialLookAt;
  CancelSource _killed, _underWay;
  bool _isSweeping = false;  // true until the sweep ends, even if its state is left earlier
};
