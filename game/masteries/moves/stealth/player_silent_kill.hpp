// An enemy that doesn't know of the hero dies of his stab in the back, or of his shot from behind. Bosses, champions
// and some kinds of enemies survive it.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/core/completion_source.hpp"
#include "engine/math/color.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/player/animation/hero_animation_preload.hpp"

class AI;
class AudioEffect;
class CharacterBase;
class Player;
class PlayerAttackStart;
class PlayerCrouch;
class RogueMastery_SilentKill;
class TargetFinder;
class WeaponData;

// This class handles shots itself. For stabs, PlayerBackstab calls Takes() to find out whether the stab is a silent
// kill, and Announce() once the victim is dead.
class PlayerSilentKill : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  // Whom a silent kill can kill.
  static Ref<RogueMastery_SilentKill> Node();                // null if the tree doesn't have it
  static bool CanBeKilled(Ref<const CharacterBase> target);  // whether this kind of target can be killed silently
  static bool DiesOutright(Ref<const AI> target, Ref<const RogueMastery_SilentKill> node);
  bool Takes(Ref<const AI> target) const;  // whether a stab or shot from behind would be a silent kill now
  static bool KillsFromRange(bool takes, const Transform& target, Vec3 shooter, float reach);

  // Which weapons can do it, and which of them quietly: a quiet kill alarms nobody.
  static bool Hushes(Ref<const WeaponData> weapon);  // whether a stab with it is quiet
  static bool ShootsFromRange(Ref<const WeaponData> weapon);
  static bool IsQuietShot(Ref<const WeaponData> weapon);

  // The tags that make a hit deadly, and the animation state in which the victim dies.
  static void Mark(PlayerAttackStart& start, const CharacterBase& target, bool quiet);
  static void MarkShot(DamageValidationEventArgs& hit, Ref<HealthBase> victim, bool quiet);
  static Tags HitData(Ref<HealthBase> victim, bool quiet = true);  // of a stab in the back
  Name DeathStateOf(Ref<const CharacterBase> victim) const;        // empty: the victim dies as usual

  // The victim neither sees nor alarms anybody until the returned source is completed, or `_hushLimit` seconds pass.
  CompletionSource<> Hush(Ref<const AI> victim);
  CompletionSource<> Hush(Ref<TargetFinder> victim);
  bool IsHushing() const { return _hushing > 0; }

  void Announce(Ref<const Component> victim, bool quiet) const;
  Task<> AnnounceWhenDead(Ref<const AI> victim, bool quiet) const;

  // Targets of his next shot, or null.
  Ref<AI> ShotTarget() const;      // the enemy that the shot would kill
  Ref<AI> LongShotTarget() const;  // the enemy that it would kill or at least surprise; the bow is drawn farther for it
  Name LongShotState() const { return _longShotState; }
  static bool OnAimLine(Vec3 shooter, Vec3 aim, Vec3 target, float radius, float reach);

  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<AI> ChosenTarget(Ref<const RogueMastery_SilentKill> node) const;
  Ref<AI> AimedEnemy(float reach) const;
  Task<> KeepHushed(Ref<TargetFinder> victim, Task<> over);
  void DrawLongShot(PlayerAttackStart& start) const;
  void KillByShot(DamageValidationEventArgs& hit) const;

  Ref<Player> _player;
  Ref<PlayerCrouch> _crouch;
  Name _deathState = "core_backstab_death_01";
  float _hushLimit = 5;
  float _aimLineMargin = 0.3f;
  Name _longShotState = "2Hand-Bow-Attack6-Overdraw";
  Color _popupColor{0.55f, 0.85f, 0.75f, 1};
  float _popupHeight = 1.8f;
  AssetRef<AudioEffect> _sfx;

  int _hushes = 0, _hushing = 0;  // how many have begun, and how many are under way
};
