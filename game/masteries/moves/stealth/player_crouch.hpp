// The hero crouches automatically near enemies that don't know of him, and does more damage when he surprises them.
#pragma once
#include <vector>

#include "engine/math/color.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/update_manager.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/movement/mover_extensions.hpp"

class AI;
class Player;
class PlayerExecution;
class PlayerHidingSpot;
class PlayerSilentKill;
class RogueMastery_Crouch;

// Four times a second, looks for enemies that don't know of the hero. While he crouches, he is TargetFinder::Sneaker,
// whom all enemies notice less easily.
class PlayerCrouch : public Component,
                     public IUpdate,
                     public ILocomotionStance,
                     public HeroAnimationPreload::IOptionalMoves {
 public:
  ActivationStack CrouchHolders;  // while active, he crouches even if hunted, unless he sprints or hasn't learned it

  bool IsCrouching() const { return _isCrouching; }
  const std::vector<Ref<AI>>& UnawareEnemies() const { return _unawareEnemies; }  // those that keep him crouched
  bool PointsAt(Ref<const AI> enemy) const;  // whether an arrow on the ground may point at the enemy
  bool IsBeingFinished(const AI& enemy) const;

  // The damage factor for an enemy that doesn't hunt the hero, whether he crouches or not; 1 for all others.
  float AmbushScaleOn(Ref<const AI> enemy) const;
  float AmbushScaleOn(Ref<const AI> enemy, bool unaware) const;
  static bool IsAmbushHit(const Tags& hit);

  Name LocomotionOf(Name standing, float& crossFade) override;
  Name CrouchedOf(Name standing) const;  // the crouched version of a locomotion state; empty if there is none
  float StepVolume() const override;
  float BushRustleVolume() const override;
  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;

  float TickRate() const override { return _checkInterval; }
  void OnUpdate() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct Locomotion {
    Name Standing, Crouched;
    void Describe(Fields& f);
  };
  void Crouch(const RogueMastery_Crouch& node);
  void StandUp();
  bool FindUnawareEnemies();  // returns false, and leaves the list empty, if he is hunted
  bool KeepsCrouched(const AI& enemy) const;
  float DistanceTo(const AI& enemy) const;
  float NoticeReachOf(const AI& enemy) const;
  void SetPace();
  void StrengthenAmbush(DamageValidationEventArgs& hit);
  void TellOfAmbush(const DamageTakenEventArgs& hit);

  Ref<Player> _player;
  Ref<PlayerHidingSpot> _hidingSpot;
  Ref<PlayerExecution> _execution;
  Ref<PlayerSilentKill> _silentKill;
  float _checkInterval = 0.25f;
  float _hunterRange = 20;          // farther hunters don't count
  float _hiddenEnemyMargin = 1.5f;  // beyond the range at which an enemy notices a standing hero
  float _blendTime = 0.35f;
  float _runSpeed = 4.5f, _crouchRunSpeed = 3.11f;  // in m/s, of the animation states
  float _coverSpeedBlendTime = 0.3f;
  float _quietStepVolume = 0.33f;
  std::vector<Locomotion> _locomotions{{"Movement-Armed", "Movement-Crouch"},
                                       {"Movement-Unarmed", "Movement-Crouch"},
                                       {"Movement-Armed-Bow", "Movement-Crouch"},
                                       {"Movement-Staff", "Movement-Crouch-TwoHanded"},
                                       {"Movement-Armed-TwoHanded", "Movement-Crouch-TwoHanded"},
                                       {"Movement-Armed-HandUp", "Movement-Crouch-HandUp"},
                                       {"Movement-Armed-HandUp-TwoHanded", "Movement-Crouch-HandUp-TwoHanded"}};
  Color _ambushPopupColor{1, 0.78f, 0.35f, 1};

  struct Marked {  // a victim, and the frame in which it was hit
    Ref<HealthBase> Victim;
    uint64_t Frame = 0;
    bool Is(Ref<const HealthBase> victim) const { return victim && victim == Victim && Frame == Time::Frame(); }
  };
  std::vector<Ref<AI>> _unawareEnemies;
  float _speedScale = 1, _coverSpeedScale = 1, _unawareEnemyRange = 0;
  Marked _ambushed, _told;
  bool _isCrouching = false, _crouchedLocomotion = false;
};
