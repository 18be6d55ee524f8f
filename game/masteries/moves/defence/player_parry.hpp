// Pressing the heavy attack just before an enemy's blow lands parries it. Also predicts when blows land.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/math/color.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/mechanics/enemies/stance_breaker.hpp"

class AI;
class AudioEffect;
class Player;
class PlayerAttackStart;
struct IncomingRiposte;

class PlayerParry : public Component, public IStanceBreaker {
 public:
  struct Incoming {
    Ref<AI> Attacker;
    float TimeToHit = 0;
  };

  Event<AI&> Parried;  // raised when the weapons clash

  bool TryParry(PlayerAttackStart& start);
  bool TryParryRiposte(bool isParryPress);  // can be tried only once for each riposte, even if it returns false
  // The enemy's blow that lands first, within `window` seconds, or nullopt. Unless `fromAnySide` is set, only enemies
  // in a cone around AttackDirection() count.
  std::optional<Incoming> IncomingStrike(float window, bool fromAnySide, bool parriableOnly) const;

  // The attacker's blows do no damage for this time, and he can't inflict a status. His shots still do damage.
  void Guard(AI& attacker, float seconds);
  void Stagger(AI& attacker) const;
  bool IsStanceBroken(const AI& enemy) const override;
  static bool CanParry(const AI& enemy);
  static void StopStrike(const AI& attacker);

  // Seconds until the enemy's blow or shot, or nullopt if none is under way. They are read from the events of the
  // animation clip that the enemy plays (player_parry_timing.cpp). While an archer draws his bow, the time to his shot
  // counts as 0.
  static std::optional<float> TryGetTimeToHit(const AI& enemy);
  static std::optional<float> TryGetTimeToShot(const AI& enemy);
  static std::optional<float> TryGetTimeToStrikeOrShot(const AI& enemy);
  // Whether an animation event with this name is a blow. Blows with other event names can't be parried, and dodging
  // them is never a perfect dodge.
  static bool IsStrikeEvent(Name event);
  static bool IsStriking(const AI& enemy);
  static bool IsDrawing(const AI& enemy);

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  std::optional<WeaponData::Hand> ParryingHand() const;
  bool Parries(WeaponData::Hand hand) const;
  std::optional<float> Window() const;  // nullopt until he has learned to parry
  bool IsFacingEachOther(const AI& enemy, bool fromAnySide) const;
  Vec3 AttackDirection() const;
  bool Parry(AI& attacker, WeaponData::Hand hand, float timeToHit);
  Task<> Clash(Ref<AI> attacker, float timeToHit);
  Task<> SpawnSparks(Vec3 point);
  bool IsGuardedFrom(Ref<SceneObject> source) const;
  void GuardParriedStrike(DamageValidationEventArgs& hit) const;

  Ref<Player> _player;
  float _reach = 3, _frontDot = 0.5f, _guardAfterHit = 0.15f;
  Name _leftHandState = "Parry", _rightHandState = "Parry 0", _staggerState = "core_main_stance_broken_f_01";
  float _exitTime = 0.4f, _staggerExitTime = 0.5f;
  AssetRef<AudioEffect> _sound;
  AssetRef<Template> _sparks;
  float _sparksLifetime = 2, _clashHeight = 1.3f, _hitStop = 0.1f;
  Color _popupColor{1, 0.85f, 0.45f, 1};

  Table<Ref<AI>, double> _guards;  // the time until which each attacker's blows do nothing
  Ptr<IncomingRiposte> _incomingRiposte;
};
