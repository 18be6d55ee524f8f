// How a weapon's power listens to the hero's blows.
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
Ref<const SceneObject> BodyOf(const Weapon::HitArgs& hit) { return hit.Health ? &hit.Health->Object() : nullptr; }

// In an attack with two blades, finds out whether the blade without the mechanic has killed the victim first.
class DoubleStrikeWatch {
 public:
  explicit DoubleStrikeWatch(PairWeaponTracker& tracker) : _tracker(tracker) {}

  // Stores the attack's number instead of a flag, so a record from an earlier attack no longer
  // matches and nothing has to be reset between attacks.
  void OnHit(const Weapon::HitArgs& hit) {
    const Ref<AI> foe = EnemyClass::TryGetFoe(BodyOf(hit));
    if (!hit.Weapon || !IsDoubleStrike() || !foe) return;
    if (_tracker.Mechanic().IsDealtBy(hit.Weapon)) {
      _hitIn = _tracker.Attack();
    } else if (hit.Damaged && !hit.Health->IsAlive()) {
      _killedIn = _tracker.Attack();
      _killed = foe;
      // The position is copied now, so that the fallback has it even if the victim has moved or
      // gone when the hit event comes.
      _killedAt = foe->Tf().Position();
    }
  }
  // Gives a fallback if the other blade has killed in this attack and this weapon hasn't hit in it
  // so far. Say the kill came in attack 7 and this weapon last hit in attack 5: its hit event in
  // attack 7 gives a fallback. Had it also hit somebody in attack 7, the result would be empty.
  std::optional<DoubleStrikeFallback> OnHitEvent(Weapon& weapon) {
    const Ref<MeleeWeapon> blade = As<MeleeWeapon>(&weapon);
    if (!blade || !_tracker.Mechanic().IsDealtBy(blade) || !IsDoubleStrike()) return {};
    const int attack = _tracker.Attack();
    // Stored before the tests below, so an event that gives no fallback still counts as the first
    // of its attack.
    const bool isFirst = std::exchange(_eventIn, attack) != attack;
    if (_killedIn != attack || _hitIn == attack || !_tracker.IsInHand()) return {};
    return DoubleStrikeFallback{_tracker.LastAttack(), blade, _killed, _killedAt, isFirst};
  }

 private:
  bool IsDoubleStrike() const {
    const auto attack = _tracker.PlayingAttack();
    return attack && attack->IsDoubleStrike;
  }

  PairWeaponTracker& _tracker;
  // The numbers of the last attacks in which the other blade killed, this weapon hit, and this weapon's hit event came.
  int _killedIn = -1, _hitIn = -1, _eventIn = -1;
  Ref<AI> _killed;
  Vec3 _killedAt;
};
}  // namespace

void PairWeaponTracker::ListenToWeaponHits(Callback<void(const Weapon::HitArgs&, AI&)> handler, Victims victims) {
  Player().Attacker().OnHit.Add(this, [=, this](const Weapon::HitArgs& hit) {
    if (!hit.Damaged || !Mechanic().IsDealtBy(hit.Weapon) || !IsInHand()) return;
    const bool alsoKilled = victims == Victims::AlsoKilled;
    // The choice of victims decides the lookup. If it finds nobody, the handler isn't called.
    const Ref<AI> victim = alsoKilled ? EnemyClass::TryGetFoe(BodyOf(hit)) : EnemyClass::TryGetEnemy(BodyOf(hit));
    if (victim) handler(hit, *victim);
  });
}

// Feeds one handler from two sources: the weapon's own heavy hits, and double strikes in which the
// other blade killed the victim before this one could hit. The second source has no hit to pass
// on, which is why the handler takes just the blade and the victim.
void PairWeaponTracker::ListenToHeavyHits(Callback<void(MeleeWeapon&, AI&)> handler) {
  ListenToWeaponHits({this,
                      [=, this](const Weapon::HitArgs& hit, AI& victim) {
                        const auto blade = hit.Weapon.As<MeleeWeapon>();
                        if (blade && IsHeavyAttackPlaying()) handler(*blade, victim);
                      }},
                     Victims::AlsoKilled);
  ListenToDoubleStrikeFallback({this, [=](const DoubleStrikeFallback& fallback) {
                                  if (fallback.Attack->Kind == PlayerAttackKind::Heavy && fallback.Struck)
                                    handler(*fallback.Blade, *fallback.Struck);
                                }});
}

void PairWeaponTracker::ListenToDoubleStrikeFallback(Callback<void(const DoubleStrikeFallback&)> handler) {
  // Both listeners share this one watch, because the hit event has to read what the hits before it
  // recorded. Their copies of the pointer keep it alive after this method returns.
  const auto watch = std::make_shared<DoubleStrikeWatch>(*this);
  Player().Attacker().OnHit.Add(this, [watch](const Weapon::HitArgs& hit) { watch->OnHit(hit); });
  Player().Attacker().HitEventPlayed.Add(this, [watch, handler](Weapon& weapon) {
    if (const auto fallback = watch->OnHitEvent(weapon)) handler(*fallback);
  });
}

void PairWeaponTracker::ListenToKills(Callback<void(const EnemyKill&)> handler, bool ownWeaponOnly) {
  Player().Attacker().EnemyKilled.Add(this, [=, this](const EnemyKill& kill) {
    // Without ownWeaponOnly, a kill by other means counts too, as long as the weapon is in hand.
    if (IsInHand() && (!ownWeaponOnly || Mechanic().IsDealtBy(kill))) handler(kill);
  });
}
