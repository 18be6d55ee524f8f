// Extra damage that powers deal after a real hit, to its victim or to another enemy. It may be a share of the hit's
// damage or of an enemy's health.
#pragma once
#include "game/combat/health/health_base.hpp"

class HitDamageLog;
class MechanicTracker;
class Player;
class Weapon;

struct FollowUpHit {
  int Damage = 0;
  DamageType Type = DamageType::Strike;
  bool IsExact = false;  // armour, resists and bonuses don't change the damage
  bool IsUnblockable = false;
  Tags Extra;       // may include a WeaponBlow, which adds effects and sound
  Vec3 CorpsePush;  // the impulse on each part of the body if the hit kills; only used by DealNextFrame()
};

// Follow-up hits pass through the whole damage pipeline as hits of the hero, but don't trigger powers that react to his
// hits: otherwise these powers would trigger one another. Nothing happens if the source or the target is destroyed, or
// the target is dead.
namespace FollowUpHits {
bool IsFollowUp(const Tags& hit);
bool CountsAsHit(const Tags& hit);                       // whether it is a real blow or shot, which triggers powers
bool CountsAsHit(const DamageValidationEventArgs& hit);  // the same, but false for pushes that do no damage
bool IsExecution(const Tags& hit);                       // a blow of a finisher or riposte, or one that always kills
DamageType TypeOf(const Tags& hit, DamageType fallback = DamageType::Strike);
DamageType MainTypeOf(Ref<const Weapon> weapon);  // the first physical type of its damage; Strike if there is none

int ShareOf(float damage, float share);  // halves are rounded to even; at least 1, unless damage or share is 0
int MaxHealthShareOf(Ref<const HealthBase> target, float share);
int AverageHit(const Player& player);
int ShareOfAverageHit(const Player& player, float share);

// Always waits for the next frame. Wait::NextFrame() ends in this frame if it is called before the frame's waits, for
// example in Phase::Input.
Task<> NextFrame(Ref<MechanicTracker> source);
Ptr<DamageValidationEventArgs> DealNow(Ref<MechanicTracker> source, Ref<HealthBase> target, const FollowUpHit& hit);
Task<> DealNextFrame(Ref<MechanicTracker> source, Ref<HealthBase> target, FollowUpHit hit);

// The share is measured at the end of the frame, when all its hits have landed, and dealt in the next frame, or after
// `Delay` seconds. `hit.Damage` is ignored.
struct HitShare {
  float Share = 0;
  std::optional<int> Group;  // if set, all damage in this group of attacks counts, not only that of this frame
  double Delay = 0;
};
Task<> DealShareNextFrame(Ref<MechanicTracker> source, Ref<HitDamageLog> log, Ref<HealthBase> from, Ref<HealthBase> to,
                          HitShare share, FollowUpHit hit);

void PushCorpse(Ref<HealthBase> target, Vec3 velocity);
}  // namespace FollowUpHits
