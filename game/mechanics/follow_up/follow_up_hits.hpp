// More damage after a real hit: a share of it again, for its victim or another, or of that one's health.
#pragma once
#include "game/combat/health/health_base.hpp"

class HitDamageLog;
class MechanicTracker;
class Player;
class Weapon;

struct FollowUpHit {
  int Damage = 0;
  DamageType Type = DamageType::Strike;
  bool IsExact = false;  // nothing on its way changes it
  bool IsUnblockable = false;
  Tags Extra;       // among them the WeaponBlow that is seen and heard, if there is one
  Vec3 CorpsePush;  // the speed that the body of one whom it kills gets
};

// They run through the whole pipeline as hits of the hero, yet count as none of his own. So powers that answer his hits
// don't feed one another. A source or target that has gone, or a dead target, is left alone.
namespace FollowUpHits {
bool IsFollowUp(const Tags& hit);
bool CountsAsHit(const Tags& hit);                       // a blow or shot of its own: what triggers powers
bool CountsAsHit(const DamageValidationEventArgs& hit);  // nor is a push a hit, which is meant to do no damage
bool IsExecution(const Tags& hit);                       // or another blow that kills whatever it meets
DamageType TypeOf(const Tags& hit, DamageType fallback = DamageType::Strike);
DamageType MainTypeOf(Ref<const Weapon> weapon);  // the first physical kind that it deals

int ShareOf(float damage, float share);  // halves go to the even number; 1 at least, unless there is nothing to share
int MaxHealthShareOf(Ref<const HealthBase> target, float share);
int AverageHit(const Player& player);
int ShareOfAverageHit(const Player& player, float share);

// Blades find their victims in the physics of a frame, which comes before its waits: a plain wait for the next turn
// would still end in the frame of the hit.
Task<> NextFrame(Ref<MechanicTracker> source);
Ptr<DamageValidationEventArgs> DealNow(Ref<MechanicTracker> source, Ref<HealthBase> target, const FollowUpHit& hit);
Task<> DealNextFrame(Ref<MechanicTracker> source, Ref<HealthBase> target, FollowUpHit hit);

// Measured at the end of the frame, when all hits of the swing have landed, and dealt in the next one, or so many
// seconds later. `hit.Damage` isn't read.
struct HitShare {
  float Share = 0;
  std::optional<int> Group;  // of all that `from` took in this group of attacks, instead of in this frame
  double Delay = 0;
};
Task<> DealShareNextFrame(Ref<MechanicTracker> source, Ref<HitDamageLog> log, Ref<HealthBase> from, Ref<HealthBase> to,
                          HitShare share, FollowUpHit hit);

void PushCorpse(Ref<HealthBase> target, Vec3 velocity);
}  // namespace FollowUpHits
