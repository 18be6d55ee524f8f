// The hydra: one body that stands in its pool, and five heads, each of which can be killed.
#pragma once
#include <vector>

#include "game/core/ranged_float.hpp"
#include "game/enemies/bosses/boss_flags.hpp"
#include "game/enemies/bosses/boss_identity.hpp"
#include "game/enemies/bosses/hydra/hydra_head.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"
#include "game/enemies/framework/states/ai_states_builder.hpp"

class CharacterAnimator;
class SoundSource;
class TimelineDirector;

enum class HydraType : uint8_t { Black, White };

// It is hidden until `Arrive`. With three heads left, or half of its own health, the body rises and strikes with its
// claws too. It dies when its own health is gone, or with its last head.
class HydraAi : public Component, public IAIStatesBuilder, public IBossOverlayData {
 public:
  class HydraState;
  class State_AnyIdle;
  class State_Idle;
  class State_IdleStage2;
  class State_TransitionToIdleStage2;
  class State_BodyAttack;
  class State_HeadsAttack;
  class State_BiteAttack;
  class State_HeadSwingAttack;
  class State_ShootAttack;

  void Arrive();  // does nothing if the save says that it has arrived before
  void ToStage2();
  bool IsWhite() const { return _type == HydraType::White; }

  LocString Title() const override { return _identity.Title; }
  LocString SubTitle() const override { return _identity.SubTitle; }
  bool IsAlive() const override { return _health->IsAlive(); }
  Ref<::Health> Health() const override { return _health; }
  std::span<const Ref<::Health>> AdditionalHealths() const override { return _headHealths; }

  void SetUpStates(StateMachine& stateMachine) override;
  void GoToInitialState(StateMachine& stateMachine) override;
  const std::string& Family() const override { return _family; }
  float AttackReach() const override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  // How one kind of attack sends heads at a target: at which distances, and how far to the sides.
  struct HeadsAttack {
    bool Enabled = true;
    RangedFloat AttackRange{10, 13};
    float FullSectorAngle = 90;          // degrees within which the heads strike
    float AttackTargetSectorAngle = 30;  // degrees of that sector that one attack covers
    RangedFloat MaxAttackers{2, 5};
    RangedFloat BurstCount{2, 4};  // volleys of bites, or passes of a swing, right after a head has died
    RangedFloat Cooldown{3, 8};    // seconds between shots; bites and swings don't use it
    float Reach() const { return Enabled ? AttackRange.MaxValue : 0; }
    void Describe(Fields& f);
  };
  struct BodyAttack {
    bool Enabled = true;
    Ref<GenericPlayerTrigger> Trigger;  // the ground that the attack covers
    Name AttackName;
    std::vector<Ref<MeleeAttacker>> Attackers;
    RangedFloat Cooldown{5, 20};
    Ref<ParticleSystem> AttackParticles;
    Ptr<AudioEffect> AttackSfx;
    void Describe(Fields& f);
  };

  void SetAwake(bool isAwake);  // enables or disables its senses, its AI and all heads
  Task<> Appear();
  void OnHeadDeath();
  void OnDeath(const DamageTakenEventArgs& death);
  void CompleteQuest() const;
  int HeadsAlive() const;
  StateBase* IdleOfStage() const;

  BossFlags _saved;
  std::string _family;
  BossIdentity _identity{.Title = LocString("Master", "Hydra"), .SubTitle = LocString("Master", "Five-Headed Terror")};
  std::vector<Ref<HydraHead>> _heads;
  std::vector<Ref<::Health>> _headHealths;
  Ref<CharacterAnimator> _animator;
  Ref<AI> _ai;
  Ref<::Health> _health;
  Ref<Transform> _origin;  // distances and directions of attacks are measured from here

  HeadsAttack _biteAttack, _headSwingAttack, _shootAttack{.AttackRange = {15, 30}, .MaxAttackers = {3, 5}};
  BodyAttack _tailAttackLeft, _tailAttackRight;
  BodyAttack _tailAttackLeftStage2, _tailAttackRightStage2, _clawAttackLeftStage2, _clawAttackRightStage2;
  std::vector<State_BodyAttack*> _strikes, _strikesStage2;  // in the order in which they are tried

  std::vector<Ref<SceneObject>> _stage2Objects;
  Ptr<AudioEffect> _deathSfx, _alertSfx;
  Ref<SoundSource> _alertSource;
  Ref<SceneObject> _disableIfNotArrived;
  Ref<TimelineDirector> _arriveDirector;
  HydraType _type = HydraType::Black;

  bool _justKilledTheHead = false, _inStage2 = false, _hasTarget = false;
};
