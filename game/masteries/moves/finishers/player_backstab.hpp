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

// Hero and victim play it together, if the victim knows the part. At the back of all others his swing is only harder.
class PlayerBackstab : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  bool TryBackstab(PlayerAttackStart& start);
  // On whom another move has chosen, with the reach and the scales of that level of the node.
  bool Backstab(PlayerAttackStart& start, AI& target, const RogueMastery_Backstab& node, int level);

  // Whom.
  static bool CanStabInTheBack(Ref<const CharacterBase> target);  // his kind allows it
  bool CanStab(Ref<const AI> target) const;                       // and now he stands there, alive
  bool IsBehind(const AI& target, float coneDegrees, float reach) const;
  // Within the cone, whose full opening this is, behind the target's back.
  static bool IsBehind(Vec3 target, Vec3 targetFacing, Vec3 attacker, float coneDegrees, float reach);

  // With what.
  static bool IsStabbingWeapon(Ref<const WeaponData> weapon) { return weapon && !weapon->IsRanged(); }
  static bool CanStabWith(Ref<const Weapon> weapon, bool isUnarmed);
  // Both hands stab together, led by the right; a shield, or a weapon beside an empty hand, does it alone.
  static Name BackstabStateOf(Name state, WeaponData::Hand hand, bool stabsAlone);

  // What each blow of a paired stab is to do. All of them together are one hit, or leave nothing of the victim.
  static Tags StageHitData(Ref<HealthBase> victim, bool isSureKill, bool isQuiet, bool kills, FinisherStage stage,
                           float stabShare);

  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;
  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct Stab {  // under way: hero, victim and weapon may each go at any moment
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
  static int LevelOf(const RogueMasteryData& rogue);  // 0: he can't do it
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
  float _stabShare = 0.5f;  // of what is left, that each blow but the last takes
  Ptr<Template> _bloodSpurt;
  float _bloodSpurtLifetime = 10;

  Ptr<PlayerAttackStart> _strike;  // a harder swing that hasn't begun, and what it is to be
  Stab _strikeStab;
  double _glowRefreshAt = 0;
};
