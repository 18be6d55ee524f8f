// An attack that is about to play. Changing this record is how mechanics and masteries make their special moves.
#pragma once
#include "engine/core/tags.hpp"
#include "game/combat/weapons/weapon_data.hpp"

class ITransitionResult;
class Player;
class Weapon;

enum class PlayerAttackKind { Combo, Heavy, Sprint, Roll, StepBack, Counter };

struct CounterStrikeHitTag {};  // on every hit of the counter that answers a parried blow

// This record is passed to PlayerAttacker::AttackStarting, then to PlayerHeavyActions; then its Animation is played.
// Keep a Ptr to it to follow the attack.
class PlayerAttackStart : public Shared {
 public:
  struct Choice {  // what PlayerAttacker has chosen for the press
    PlayerAttackKind Kind = PlayerAttackKind::Combo;
    Ref<::Weapon> Weapon;
    WeaponData::Hand Hand = WeaponData::Hand::Right;
    WeaponData::AttackType AttackType = WeaponData::AttackType::Light;
    Name Animation;
    int ComboIndex = -1, ComboLength = 0;
    bool IsCounterAttack = false, IsAfterDodge = false, IsSprinting = false, IsExhausted = false;
  };
  PlayerAttackStart(Ref<::Player> player, const Choice& choice);

  const Ref<::Player> Player;
  const PlayerAttackKind Kind;
  const Ref<::Weapon> ChosenWeapon;
  const int ComboIndex;  // -1 unless it is a step of a combo or a heavy attack
  const int ComboLength;
  const bool IsCounterAttack, IsAfterDodge, IsSprinting, IsExhausted;
  // Whether the attack answers a blow that he has blocked or parried. A parry is known only after PlayerHeavyActions.
  bool IsCounter() const { return IsCounterAttack || HitData.Has<CounterStrikeHitTag>(); }
  bool IsLastComboStep() const {
    return Kind == PlayerAttackKind::Combo && ComboLength > 0 && ComboLength == ComboIndex + 1;
  }

  // Read when the animation starts.
  Ref<::Weapon> Weapon;  // null: ChosenWeapon
  WeaponData::Hand Hand;
  WeaponData::AttackType AttackType;
  Name Animation;
  std::optional<float> ExitTime;  // how long before the state's end the next attack may start
  bool TransitionToSelf = false;
  bool IsCancelled = false;
  bool IsDeferred = false;  // a handler has taken over the press; the next attack may still be a counter, or free
  void Cancel() { IsCancelled = true; }
  void Defer() { IsCancelled = IsDeferred = true; }

  // Read each time that a blade begins its swing. IsDoubleStrike is read when the swing ends.
  float DamageScale = 1;  // of physical damage
  AnimationTags::Tag ExtraTags = AnimationTags::Tag::None;
  Tags HitData;                 // goes with every hit of the blades
  bool IsDoubleStrike = false;  // each blade also strikes what the other has struck

  float ChargeScale = 1;  // the part of DamageScale that comes from charging; read by mechanics only

  // Set once the attack plays.
  Ptr<ITransitionResult> Transition;
  Callback<void(const Ptr<ITransitionResult>&, float)> Continuation;
  void ContinueIn(const Ptr<ITransitionResult>& next, float exitTime);  // the blades follow that state's events too
};
