// A heavy attack from behind becomes a stab in the back.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/core/completion_source.hpp"
#include "game/combat/character/paired_attack.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/player/animation/hero_animation_preload.hpp"

class AI;
class ITransitionResult;
class MeleeWeapon;
class Player;
class PlayerAttackStart;
class PlayerExecution;
class PlayerSilentKill;
class RogueMasteryData;
class RogueMastery_Backstab;

// If the victim is an ExecutionTarget with the animation states for it, hero and victim play the stab together. For
// other victims, it is the hero's ordinary swing with more damage.
class PlayerBackstab : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  bool TryBackstab(PlayerAttackStart& start);
  // Stabs a target that another move has chosen, with the reach and damage of `node` at this level. Returns false if
  // this target or weapon doesn't allow it.
  bool Backstab(PlayerAttackStart& start, AI& target, const RogueMastery_Backstab& node, int level);

  static bool CanStabInTheBack(Ref<const CharacterBase> target);  // whether this kind of target can be stabbed at all
  bool CanStab(Ref<const AI> target) const;                       // whether it also is alive, hostile and on its feet
  bool IsBehind(const AI& target, float coneDegrees, float reach) const;
  // Whether the attacker is within reach, in a cone behind the target's back. `coneDegrees` is the cone's full angle.
  static bool IsBehind(Vec3 target, Vec3 targetFacing, Vec3 attacker, float coneDegrees, float reach);

  static bool IsStabbingWeapon(Ref<const WeaponData> weapon) { return weapon && !weapon->IsRanged(); }
  static bool CanStabWith(Ref<const Weapon> weapon, bool isUnarmed);
  // The animation state for a stab with this hand. With two weapons it is always that of the right hand. A shield, or
  // the only weapon that the hero holds, stabs alone (`stabsAlone`): then the left hand needs the mirrored state.
  static Name BackstabStateOf(Name state, WeaponData::Hand hand, bool stabsAlone);

  // The hit data of one blow of a stab that hero and victim play together. All blows of the stab together do the damage
  // of one hit or, if `kills`, kill the victim: a kick at the end leaves 1 health, which Finish() takes.
  static Tags StageHitData(Ref<HealthBase> victim, bool isSureKill, bool isQuiet, bool kills, FinisherStage stage,
                           float stabShare);

  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;
  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct Stab {  // in progress: hero, victim and weapon may each be destroyed at any moment
    Ref<AI> Victim;
    Ref<MeleeWeapon> Weapon;
    float DamageScale = 1;
    bool IsSureKill = false, Kills = false;
    std::optional<CompletionSource<>> Hush;  // keeps the victim silent until it is completed

    bool IsQuiet() const { return Hush.has_value(); }
    void EndHush() const {
      if (Hush) Hush->TrySet();
    }
  };
  static int LevelOf(const RogueMasteryData& rogue);  // 0 if he can't stab in the back
  Ref<AI> StabbableBehind(const RogueMasteryData& rogue, int level) const;
  Ref<AI> GlowTarget() const;

  Ref<CharacterBase> PairedVictimOf(const AI& target, float reach) const;
  Task<> PlayPair(Stab stab, WeaponData::Hand hand);
  PairedAttack PairOf(const Stab& stab, WeaponData::Hand hand);
  void Strike(const Stab& stab, FinisherStage stage) const;
  void Finish(const Stab& stab) const;

  void OnAttackPlayed(PlayerAttackStart& start);
  Task<> FollowSwing(Stab stab, Ptr<ITransitionResult> swing);

  Ref<Player> _player;
  Ref<PlayerExecution> _execution;
  Ref<PlayerSilentKill> _silentKill;
  float _frontDot = 0.5f;
  Name _victimState = "core_main_backstab_victim_01", _getupState = "core_main_backstab_getup_180_01";
  float _pairDistance = 0.6f;
  // Each blow except the last takes this share of what is left: of the victim's health if the stab kills, otherwise of
  // the stab's damage.
  float _stabShare = 0.5f;
  Ptr<Template> _bloodSpurt;
  float _bloodSpurtLifetime = 10;

  Ptr<PlayerAttackStart> _strike;  // a stronger swing that hasn't begun yet; _strikeStab describes it
  Stab _strikeStab;
  double _glowRefreshAt = 0;
};
