// The hero crouches by himself near enemies who don't know of him, and takes those by surprise.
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

// It looks around four times a second. While he crouches the senses of all enemies know him as a sneaker.
class PlayerCrouch : public Component,
                     public IUpdate,
                     public ILocomotionStance,
                     public HeroAnimationPreload::IOptionalMoves {
 public:
  ActivationStack CrouchHolders;  // others who keep him crouched, also when he is hunted

  bool IsCrouching() const { return _isCrouching; }
  const std::vector<Ref<AI>>& UnawareEnemies() const { return _unawareEnemies; }  // who keep him crouched
  bool PointsAt(Ref<const AI> enemy) const;                                       // whether the arrows do
  bool IsBeingFinished(const AI& enemy) const;

  // How much more he hurts an enemy that doesn't hunt him, crouched or not.
  float AmbushScaleOn(Ref<const AI> enemy) const;
  float AmbushScaleOn(Ref<const AI> enemy, bool unaware) const;
  static bool IsAmbushHit(const Tags& hit);

  Name LocomotionOf(Name standing, float& crossFade) override;
  Name CrouchedOf(Name standing) const;  // none if he does that as he always does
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
  bool FindUnawareEnemies();  // false, and none, if he is hunted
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
  float _hiddenEnemyMargin = 1.5f;  // beyond the range at which an enemy would notice him
  float _blendTime = 0.35f;
  float _runSpeed = 4.5f, _crouchRunSpeed = 3.11f;  // of the states as they are played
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

  struct Marked {  // in this frame
    Ref<HealthBase> Victim;
    uint64_t Frame = 0;
    bool Is(Ref<const HealthBase> victim) const { return victim && victim == Victim && Frame == Time::Frame(); }
  };
  std::vector<Ref<AI>> _unawareEnemies;
  float _speedScale = 1, _coverSpeedScale = 1, _unawareEnemyRange = 0;
  Marked _ambushed, _told;
  bool _isCrouching = false, _crouchedLocomotion = false;
};
