#include "game/mechanics/follow_up/kept_weapon_hit.hpp"

#include "game/mechanics/follow_up/weapon_blow.hpp"
#include "game/mechanics/mechanic_tracker.hpp"

KeptWeaponHit::KeptWeaponHit(Ref<MeleeWeapon> weapon) : _weapon(weapon) {
  if (!weapon) return;
  _attackType = weapon->AttackType();
  _damageScale = weapon->AttackDamageScale;
}

int KeptWeaponHit::On(Ref<HealthBase> target, float share) const {
  if (!IsKept()) return 0;
  float sum = 0;
  for (const DamagePair& pair : _weapon->ModifiedDamages())
    if (pair.Type.Is(DamageType::Physical)) sum += PhysicalDamage(pair, target);
  return FollowUpHits::ShareOf(sum, share);
}

std::vector<FollowUpHit> KeptWeaponHit::HitsOn(HealthBase& target, const Manner& manner) const {
  std::vector<FollowUpHit> hits;
  for (const DamagePair& pair : _weapon->ModifiedDamages()) {
    if (pair.Type.IsNot(DamageType::Physical)) continue;
    FollowUpHit& hit = hits.emplace_back();
    hit.Damage = FollowUpHits::ShareOf(PhysicalDamage(pair, &target), manner.Share);
    hit.Type = pair.Type;
    hit.IsUnblockable = manner.IsUnblockable;
    hit.CorpsePush = manner.CorpsePush;
    if (manner.Blow) hit.Extra.Add(manner.Blow);
  }
  return hits;
}

void KeptWeaponHit::DealNow(Ref<MechanicTracker> source, Ref<HealthBase> target, const Manner& manner) const {
  if (!IsKept() || !target) return;
  for (const FollowUpHit& hit : HitsOn(*target, manner)) FollowUpHits::DealNow(source, target, hit);
}

void KeptWeaponHit::DealNextFrame(Ref<MechanicTracker> source, Ref<HealthBase> target, const Manner& manner) const {
  if (!IsKept() || !target) return;
  for (const FollowUpHit& hit : HitsOn(*target, manner)) FollowUpHits::DealNextFrame(source, target, hit).Detach();
}
