// A heavy attack with a one-handed melee weapon gathers strength while its button is held: the hero raises his weapon,
// waits, and strikes when the button is released.
#pragma once
#include "game/masteries/moves/swings/charged_swing_tables.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/attack/player_attack_start.hpp"

class ChargeRing;
class Player;
class PlayerDualStance;

// Three animation states replace that of the attack: charge, hold and release. A tap plays them too, but skips the hold
// unless its ChargedSwingTap has a Pause. With two blades, a tap and a hold are different attacks, so the press is
// deferred until it is clear which of them it is.
class PlayerChargedSwing : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  using Learned = WarfareMasteryData::Learned;
  using Parts = ChargedSwingParts;
  using Tap = ChargedSwingTap;
  enum class BladesChoice { Wait, Tap, Hold };

  // For a weapon that a tap throws and a hold swings: returns which of the two the press is. `Wait` means that this
  // isn't clear yet: the press was deferred, and will be repeated.
  BladesChoice TapOrHoldToThrow(PlayerAttackStart& start, const Learned& learned = Learned::Now());

  bool Continues(const PlayerAttackStart& start) const;  // whether this attack is charging or being released
  bool ChargesBlades(const PlayerAttackStart& start) const { return _bladesHold.Get() == &start; }
  bool IsDeciding() const { return _deciding > 0; }

  const Parts* TryGetPairParts(Name dualHeavy) const;              // null if that attack never charges
  std::span<const Parts> PartsOf(const WeaponData* weapon) const;  // for a single weapon
  static bool CanCharge(const PlayerAttackStart& start);

  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Swing : Shared {
    Ptr<PlayerAttackStart> Start;
    PlayerChargedSwing::Parts Parts;
    PlayerChargedSwing::Tap Tap;
    bool IsMirrored = false;

    double PressedAt = 0;
    bool IsHeld = false;
    float Charge = 0;  // 1: fully charged
  };

  Ptr<Swing> SwingFor(const Learned& learned, PlayerAttackStart& start) const;  // null if it can't be charged
  Tap TapOf(Name heavy, const Parts& parts) const;

  bool TryWait(PlayerAttackStart& start);
  BladesChoice Choose(PlayerAttackStart& start);
  Task<> WaitForBladesChoice(double pressedAt, bool isAfterDodge);
  bool TryArm(PlayerAttackStart& start);

  void OnAttackPlayed(PlayerAttackStart& start);
  Task<> ChargeAndRelease(Ptr<Swing> swing);
  Task<bool> Charge(Ptr<Swing> swing);  // Charge() and Hold() return false if the swing was interrupted
  Task<bool> Hold(Ptr<Swing> swing, float crossFade);
  Ptr<ITransitionResult> Release(Swing& swing, float crossFade, float speed);
  bool GoesOn(Name state);
  void Gather(Swing& swing);
  void SetChargeSpeed(float speed) const;
  float SecondsLeftIn(Name state) const;

  bool IsHeld() const;
  double PressedAt() const;
  bool IsInputLive() const;

  Ref<Player> _player;
  Ref<PlayerDualStance> _dualStance;
  Ref<ChargeRing> _ring;
  float _holdCrossFade = 0.05f, _bladesTapWindow = 0.2f, _fullChargeTime = 2;
  AnimationTags::Tag _fullChargeTags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::LaunchBack;
  std::vector<Parts> _swordParts, _maceParts, _spearParts, _shieldParts, _pairParts;
  std::vector<Name> _noCharge;  // heavy attacks that can't be charged
  std::vector<Tap> _taps;

  Ptr<Swing> _armed;                   // the next swing; null once its attack plays
  Ptr<Swing> _continuing;              // the swing that is charging or being released
  Ptr<PlayerAttackStart> _bladesHold;  // the last attack with two blades whose button was held
  BladesChoice _bladesChoice = BladesChoice::Wait;
  int _deciding = 0;
};
