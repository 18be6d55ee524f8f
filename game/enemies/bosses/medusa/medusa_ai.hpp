// Medusa: claws, a tail and a bow, and eyes that turn her target to stone if it meets them.
#pragma once
#include "game/enemies/bosses/boss_controller.hpp"
#include "game/enemies/bosses/medusa/medusa_aim.hpp"
#include "game/enemies/bosses/medusa/medusa_stone_skin.hpp"
#include "game/enemies/bosses/medusa/medusa_tail.hpp"
#include "game/enemies/controller/tools/strikes.hpp"

class Light;
class ParticleSystem;
class WeaponBow;

class MedusaAi : public BossController {
 public:
  Task<> MoveForward();  // out of the place where she has appeared

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max({_attackRange, _farAttackRange, _shootAttackRange}); }

  void OnCreated() override;
  void OnControllerHit(const ControllerHit& hit) override;
  void Describe(Fields& f) override;

 private:
  // medusa_states.hpp
  class State_IdleStay;
  class State_JumpAway;
  class State_Chase;
  class State_Battle;
  class State_AttackMelee;
  class State_AttackShoot;
  class State_AttackPetrification;

  void SetUpBow();
  void GetAbout() override;
  void Steer(Vec3 direction) override;
  void PlayVfx(const AnimationEvent& event);

  // What hits do to her (medusa_hits.cpp).
  static constexpr int HitsUntilJumpAway = 3;
  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  bool CompletesBurst(int damage);
  void JumpAway();
  Task<> FlinchAndRecover();
  void Collapse(const DamageTakenEventArgs& death) override;

  // The gaze (medusa_gaze.cpp).
  void OpenEyes();
  void CloseEyes();
  void FadeGazeLight(float intensity, float seconds);

  float _farAttackRange = 2.9f;
  float _shootAttackRange = 2.9f;
  float _petrificationRange = 7;
  RangedFloat _petrificationCooldown{6, 12};
  float _strafeRotationSpeed = 100;  // degrees a second
  Attackers _attackers;              // chosen by the id in an event "hit"
  Ref<MeleeAttacker> _bowAttacker;   // its damages are those of the arrows
  Ref<WeaponBow> _bow;
  Ref<SceneObject> _arrowPreview;  // in her hand while she draws
  MedusaAim _bowAim, _gazeAim;

  Ref<Transform> _headDirection;
  Ptr<AudioEffect> _petrificationSfx, _whoosh;
  Ref<ParticleSystem> _petrificationVfx;
  Ref<Light> _petrificationLight;
  Tween _lightFader;

  std::vector<Ref<ParticleSystem>> _vfx;
  std::vector<Ref<SceneObject>> _deactivateOnDeath;
  MedusaTail _tail{this};
  MedusaStoneSkin _stoneSkin{this};

  int _remainingGotHitReactions = HitsUntilJumpAway;
  int _recentDamage = 0;  // taken in the current burst of hits
  double _lastDamageTime = 0;
  bool _forcePetrifyNext = false;  // the next jump away ends in the gaze
};
