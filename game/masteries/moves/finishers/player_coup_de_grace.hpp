// A heavy attack finishes an enemy who lies on the ground.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/core/completion_source.hpp"
#include "engine/math/color.hpp"
#include "game/combat/character/lying_window.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/player/animation/hero_animation_preload.hpp"

// Names that appear below just as Ref, Ptr, AssetRef or reference types, so forward declarations
// are enough here and the full headers aren't pulled in.
class AI;
class AudioEffect;
class ITransitionResult;
class MeleeWeapon;
class Player;
class PlayerAttackStart;
class PlayerExecution;
class PlayerSilentKill;
class RogueMastery_SilentKill;

// The victim lies still until the blow is over, while the hero slides up to him.
class PlayerCoupDeGrace : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  const std::vector<LyingWindow>& LyingWindows() const { return _lyingWindows; }
  // Gets the state, the time and the windows as arguments, so the test depends on nothing in the
  // component and can be asked without a hero.
  static bool IsLying(Name state, float normalizedTime, std::span<const LyingWindow> windows);
  bool IsLyingEnemy(const AI& enemy) const;
  bool IsStriking() const { return _isStriking; }

  bool TryCoupDeGrace(PlayerAttackStart& start);

  // The order of the tests matters: a null weapon is turned down before IsRanged is called on it.
  // An unarmed hero doesn't qualify even if a weapon is passed in.
  static bool FinishesWith(Ref<const WeaponData> weapon, bool isUnarmed) {
    return !isUnarmed && weapon && !weapon->IsRanged();
  }
  static bool FinishesQuietly(Ref<const WeaponData> weapon);
  Name StrikeOf(const WeaponData& weapon, WeaponData::Hand hand) const;
  static Tags HitDataOf(const AI& victim, Ref<const RogueMastery_SilentKill> silentKill, bool isQuiet);

  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;
  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  // Finish takes this by value, so a task that waits between frames keeps its own references
  // instead of relying on the caller's variables. Hush starts empty; PlayerSilentKill::Hush
  // returns a source of the type it holds.
  struct Blow {
    Ref<AI> Victim;
    Ref<MeleeWeapon> Weapon;
    float DamageScale = 1;
    std::optional<CompletionSource<>> Hush;
  };
  Ref<AI> LyingTarget(float reach) const;
  Ref<AI> GlowTarget() const;
  Task<> Finish(Ptr<ITransitionResult> strike, Blow blow);
  // Returns a task of its own, so moving the hero can be awaited or run beside the blow. Strike,
  // in contrast, returns nothing to wait for.
  Task<> Approach(Ptr<ITransitionResult> strike, Ref<AI> victim);
  void Strike(const Blow& blow) const;

  Ref<Player> _player;
  Ref<PlayerExecution> _execution;
  Ref<PlayerSilentKill> _silentKill;
  float _frontDot = 0.5f;
  // Each entry joins a state name to two numbers below 1, to fit the state and the normalized time
  // that IsLying is given.
  std::vector<LyingWindow> _lyingWindows{{"HeavyHit-LaunchBackward", 0.13f, 0.6f},
                                         {"HeavyHit-LaunchForward", 0.14f, 0.6f},
                                         {"HeavyHit-SlamDown", 0.04f, 0.48f}};
  Name _stab = "rogue_coup_de_grace_stab", _blow = "rogue_coup_de_grace_blow",
       _twoHandedBlow = "rogue_coup_de_grace_two_handed";
  float _crossFade = 0.1f, _exitTime = 0.4f;
  float _approachTime = 0.45f, _strikeReach = 0.8f, _holdAfterStrike = 0.15f;
  AssetRef<AudioEffect> _crunch;
  Color _popupColor{0.85f, 0.85f, 0.8f, 1};
  float _popupHeight = 1.3f, _cameraShake = 0.05f;

  bool _isStriking = false;
};
