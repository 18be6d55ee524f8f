// A heavy press just before an enemy's strike lands meets it with the blade. Also tells how soon any blow will land.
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

  Event<AI&> Parried;  // at the clash

  bool TryParry(PlayerAttackStart& start);
  bool TryParryRiposte(bool isParryPress);  // any press uses up the chance
  std::optional<Incoming> IncomingStrike(float window, bool fromAnySide, bool parriableOnly) const;  // the soonest

  void Guard(AI& attacker, float seconds);  // his blows and their effects do nothing; his shots still do
  void Stagger(AI& attacker) const;
  bool IsStanceBroken(const AI& enemy) const override;
  static bool CanParry(const AI& enemy);
  static void StopStrike(const AI& attacker);

  // Seconds until then, by the events of the state that he plays (player_parry_timing.cpp).
  static std::optional<float> TryGetTimeToHit(const AI& enemy);
  static std::optional<float> TryGetTimeToShot(const AI& enemy);
  static std::optional<float> TryGetTimeToStrikeOrShot(const AI& enemy);
  static bool IsStrikeEvent(Name event);  // a clip that strikes under another name can't be met or dodged
  static bool IsStriking(const AI& enemy);
  static bool IsDrawing(const AI& enemy);

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  std::optional<WeaponData::Hand> ParryingHand() const;
  bool Parries(WeaponData::Hand hand) const;
  std::optional<float> Window() const;  // none until it is learned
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

  Table<Ref<AI>, double> _guards;  // until when
  Ptr<IncomingRiposte> _incomingRiposte;
};
