// Turns the hero's presses into swings, kicks and shots, and notifies mechanics and masteries of each.
#pragma once
#include "game/animation/transition_result.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/combat/weapons/weapon_attack_set.hpp"
#include "game/core/ordered_event.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/player/attack/attack_outcomes.hpp"
#include "game/player/attack/knock_back_hit_env.hpp"
#include "game/player/attack/player_attack_start.hpp"
#include "game/player/equipment/player_hands.hpp"

class AudioEffect;
class CharacterAnimator;
class ImpulseSource;
class MeleeAttacker;
class MeleeWeapon;
class Player;
class PlayerHeavyActions;
class WeaponBow;

// An attack is chosen, announced, played, and then followed through the events of its state. Each section below has a
// file of its own, player_attacker_….cpp.
class PlayerAttacker : public Component, public IBlockableAttacker, public IKnockBackHitEnv {
 public:
  using Hand = WeaponData::Hand;
  using AttackType = WeaponData::AttackType;
  enum class DashAttackMapping { RollAttack, RunAttack };  // what a light attack out of a dash plays
  struct WeaponInHand {
    PlayerAttacker::Hand Hand;
    Ref<::Weapon> Weapon;
  };

  static constexpr float HeavyStaminaScale = 1.5f;  // for light attacks out of a run or a dodge too
  static constexpr Name DrawState = "Draw-Arrow", OverdrawState = "Overdraw-Arrow", ShootState = "Shoot-Arrow",
                        LowerState = "Lower-Arrow";

  OrderedEvent<PlayerAttackStart&> AttackStarting;  // handlers may still change or cancel the attack
  Event<PlayerAttackStart&> AttackPlayed;
  Event<MeleeWeapon&, Health&> BladeLanding;  // before the damage
  Event<const Weapon::HitArgs&> OnHit;
  Event<Weapon&> HitEventPlayed;  // an animation event has ended this weapon's swing
  Event<ShootingProjectileEventArgs> OnShot;
  Event<const EnemyKill&> EnemyKilled;
  Event<const KickHit&> KickLanded;  // once for each target, and before KickSwung
  Event<KickAttackTag&> KickSwung;

  Table<Ref<WeaponData>, WeaponAttackSet> AttackSetOverrides;  // replace a weapon's right-hand combos
  float CachedLifetime = 1;                                    // seconds for which a press waits for its turn

  // Handles a press. While another animation locks the body, the press waits and is played as soon as possible.
  void Attack(AttackType attackType, std::optional<bool> forcedSpecial = {}, bool wasAfterDodge = false,
              std::optional<Hand> forcedHand = {});
  void CancelAttack();                              // his ordinary blows, kicks and aiming: skills and finishers go on
  void CommitToBlow() { _isBlowCommitted = true; }  // the present blow can't be cancelled: a skill has paid for it
  void ResetCached();                               // forgets a waiting press

  void AllowCounterAttack();             // for a moment, the next attack interrupts any move; a blow costs no stamina
  void AllowFreeAttack(float duration);  // the next attack in this time costs nothing
  bool HasFreeAttack() const { return Time::Now() < _freeAttackAllowedUntilTime; }
  bool AllowBlendToRun() const;                                             // walking may cut the blow short
  bool IsInAttackTransition() const { return Time::Now() < _lockedUntil; }  // Attack() does nothing
  bool InBattle() const;
  double LastAttackAt() const { return _last.At; }

  // Weapons, moves and prices (…_choice.cpp).
  WeaponInHand PeekNextWeapon() const;  // two weapons take turns
  Ref<Weapon> NextWeapon() const { return PeekNextWeapon().Weapon; }
  Ref<Weapon> UnarmedWeapon() const { return _leftHandUnarmed; }
  bool IsUnarmed(Ref<const Weapon> weapon) const;
  static std::span<const Hand> AttackingHands(bool isDual, bool hasRight, bool hasLeft);
  static std::vector<PlayerHands::HeldWeapon> AttackingWeapons(const PlayerHands& hands);
  int AttackStaminaPrice(const WeaponData& data, Ref<IInventoryItem> item, float scale = 1) const;
  int HeavyStaminaPrice(Ref<const Weapon> weapon) const;
  int WeaponStaminaPrice();  // of the more expensive weapon in hand
  void ResetStaminaPrice() { _weaponStaminaPrice.reset(); }

  // Swings, hits and recoil (…_hits.cpp). Skills begin and end swings of their own.
  void BeginSwing(Weapon& weapon, AttackType attackType, const AnimationTags& tags);
  void EndSwing(Weapon& weapon);
  void FinishSwing(Weapon& weapon, Ref<Weapon> other, bool isDoubleStrike);
  static int FollowThrough(Ref<MeleeWeapon> blade, Ref<MeleeWeapon> other, Vec3 origin, float reach, LayerMask layers);
  static Ref<Collider> TargetColliderOf(const Health& health, LayerMask layers);
  void ResetWeaponAnimations();  // the next attack is the first of its combo
  void KnockBack(Ref<Weapon> weapon);
  void EnvHitKnockBack() override;
  void Blocked(DamageValidationEventArgs& args) override;
  static bool KnocksShieldAside(const DamageValidationEventArgs& args);
  void RaiseBladeLanding(MeleeWeapon& blade, Health& target) const { BladeLanding.RaiseLogged(blade, target); }

  // The kick (…_kick.cpp) interrupts even his blows and dodges.
  void Kick();
  int KickStaminaPrice() const;
  bool DealKickDamage(std::span<const Ref<Collider>> colliders, KickAttackTag& kick);

  // The aimed shot (…_bow.cpp). Call AimRanged in every frame while the button is held, and ShootRanged when it is
  // released.
  void AimRanged();
  void ShootRanged();
  void FireShotEvent(ShootingProjectileEventArgs shot) const { OnShot.Raise(shot); }
  static std::span<const Name> BowStatesOf(const PlayerHands& hands);

  LayerMask TargetLayers() const { return _targetLayers; }
  LayerMask EnvironmentLayers() const { return _environmentLayers; }
  Ref<MeleeAttacker> FallbackMeleeAttacker() const { return _fallbackMeleeAttacker; }
  Ref<Transform> KickImpactPosition() const { return _kickImpactPosition; }
  PlayerHeavyActions& HeavyActions() const { return *_heavyActions; }

  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  class Swing;
  class RunningKick;
  static constexpr float CrossFade = 0.1f;
  static constexpr float SwingSeconds = 1;  // at most: an animation event ends it earlier

  // A press, and the attack that was chosen for it.
  struct Press : PlayerAttackStart::Choice {
    std::optional<PlayerAttacker::Hand> ForcedHand;
    bool IsSpecial = false;  // an attack out of a run, a dodge or a block
    double At = -Infinity;
  };

  Task<> FollowEquipment();
  void OnAnyDeath(const DamageTakenEventArgs& death);
  void RetryBufferedPress();
  bool HasManaToAttack();
  bool KeepsBufferedPress(AttackType attackType, std::optional<Hand> forcedHand) const;
  std::optional<Press> ChoosePress(AttackType attackType, std::optional<Hand> forcedHand, bool isExhausted);
  void NoteCircumstances(Press& press, std::optional<bool> forcedSpecial, bool wasAfterDodge) const;
  Ptr<PlayerAttackStart> RaiseAttackStarting(const Press& press);
  void OnAttackEntered(const Press& press, const Ptr<PlayerAttackStart>& start);
  void BeginBlow(const Ptr<ITransitionResult>& transition);
  void ChainOrEndCombo();
  bool IsFresh(const Press& press) const { return Time::Now() - press.At < CachedLifetime; }
  bool IsCounterWindowOpen() const { return Time::Now() < _counterAttackAllowedUntilTime; }
  CharacterAnimator& Animator() const;
  bool FaceTarget() const;  // returns false if there is none
  void FaceTargetOrPointer() const;
  void Spend(int stamina, bool isExhausted) const;
  void LooseArrow(WeaponBow& bow) const;

  Ref<Weapon> HandWeapon(Hand hand) const;
  WeaponInHand GetNextWeapon();
  Ref<Weapon> SwingingWeapon(std::optional<Hand> forcedHand) const;
  int GetWeaponStaminaPrice(Ref<Weapon> swinging) const;
  int CalculateWeaponStaminaPrice() const;
  int GetWeaponManaPrice() const;
  bool IsDashing() const;
  bool IsRunningFast() const;
  void ChooseAnimation(Press& press) const;
  void GiveStepBack(const Press& press);
  void GiveHandBack(const Press& press);
  const WeaponAttackSet* AttackSetOf(const Weapon& weapon, Hand hand) const;
  WeaponData::Names ComboOf(const Weapon& weapon, Hand hand, AttackType attackType) const;
  AnimationTags TagsOf(const Weapon& weapon, Name animation, AttackType attackType) const;
  float ExitTimeOf(const Weapon& weapon, Hand hand, AttackType attackType) const;

  void OnWeaponHits(const Weapon::HitArgs& hit);
  void SelfImpact(const Weapon::HitArgs& hit);
  void RecoilFromEnvironment(Ref<Weapon> weapon);
  Task<> HitStop(float seconds);

  Ref<WeaponBow> Bow() const;
  bool IsAiming() const;
  void LowerBow();

  Ref<Player> _player;
  Ref<PlayerHeavyActions> _heavyActions;
  Ref<ImpulseSource> _cameraImpulse;
  LayerMask _targetLayers, _environmentLayers;
  Ref<MeleeAttacker> _fallbackMeleeAttacker, _kickAttacker;
  AssetRef<AudioEffect> _kickVoiceSfx, _kickImpactSfx;
  Ref<Transform> _kickImpactPosition;
  Ref<Weapon> _leftHandUnarmed, _rightHandUnarmed;
  Ref<SceneObject> _reticle;
  float _counterAttackWindow = 0.7f, _doubleStrikeReach = 2.5f;
  DashAttackMapping _dashAttackMapping = DashAttackMapping::RollAttack;

  std::optional<Press> _buffered;
  Press _last;                                                     // the last press that was played
  Ptr<ITransitionResult> _blow = FalseEntranceResult::Instance();  // the state of the last blow or kick
  bool _isBlowSpent = false, _isBlowCommitted = false;
  bool _weaponSwitch = true;  // of two weapons the right one is next
  bool _isShotWaiting = false;
  double _lockedUntil = 0, _counterAttackAllowedUntilTime = 0, _freeAttackAllowedUntilTime = 0;
  double _lastHitStopTime = -Infinity, _lastManaRefusalAt = -Infinity;
  std::optional<int> _weaponStaminaPrice;
  std::vector<Ref<HealthBase>> _kickHitTargets;
};
