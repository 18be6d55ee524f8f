// A heavy attack that is held gathers strength: it charges, waits with the weapon raised, and strikes as the button is
// let go.
#pragma once
#include "game/masteries/moves/swings/charged_swing_tables.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/attack/player_attack_start.hpp"

class ChargeRing;
class Player;
class PlayerDualStance;

// Three states in a row take the place of the attack's own, also for a tap. With two blades he strikes in different
// ways by a tap and by a hold, so there a press is put off until it is clear which of them it is.
class PlayerChargedSwing : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  using Learned = WarfareMasteryData::Learned;
  using Parts = ChargedSwingParts;
  using Tap = ChargedSwingTap;
  enum class BladesChoice { Wait, Tap, Hold };

  // For a weapon that is thrown by a tap and swung by a hold. `Wait` means that the press was put off and will come
  // again.
  BladesChoice TapOrHoldToThrow(PlayerAttackStart& start, const Learned& learned = Learned::Now());

  bool Continues(const PlayerAttackStart& start) const;  // it charges, or is released
  bool ChargesBlades(const PlayerAttackStart& start) const { return _bladesHold.Get() == &start; }
  bool IsDeciding() const { return _deciding > 0; }

  const Parts* TryGetPairParts(Name dualHeavy) const;              // none if that never charges
  std::span<const Parts> PartsOf(const WeaponData* weapon) const;  // of one weapon alone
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
    float Charge = 0;  // 1: as strong as it gets
  };

  Ptr<Swing> SwingFor(const Learned& learned, PlayerAttackStart& start) const;  // none if it can't be charged
  Tap TapOf(Name heavy, const Parts& parts) const;

  bool TryWait(PlayerAttackStart& start);
  BladesChoice Choose(PlayerAttackStart& start);
  Task<> WaitForBladesChoice(double pressedAt, bool isAfterDodge);
  bool TryArm(PlayerAttackStart& start);

  void OnAttackPlayed(PlayerAttackStart& start);
  Task<> ChargeAndRelease(Ptr<Swing> swing);
  Task<bool> Charge(Ptr<Swing> swing);  // these two give false if the swing has ended meanwhile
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
  std::vector<Name> _noCharge;  // heavy attacks that stay as they are
  std::vector<Tap> _taps;

  Ptr<Swing> _armed;                   // until its attack plays
  Ptr<Swing> _continuing;              // that charges, or is released
  Ptr<PlayerAttackStart> _bladesHold;  // the last press of two blades that turned out to be held
  BladesChoice _bladesChoice = BladesChoice::Wait;
  int _deciding = 0;
};
