// The follow-up hits of a weapon's power.
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

void PairWeaponTracker::DealFollowUp(Ref<HealthBase> target, FollowUpHit hit) {
  FollowUpHits::DealNextFrame(this, target, std::move(hit)).Detach();
}

// Tests and records in one step, so while a pair is remembered a second claim for it fails and its
// damage isn't dealt twice. A null on either side is refused and leaves no record.
bool PairWeaponTracker::TryClaimShare(Ref<HealthBase> from, Ref<HealthBase> to) {
  if (!from || !to || _sharesThisFrame.Contains({from, to})) return false;
  _sharesThisFrame.Remember({from, to}, true);
  return true;
}

void PairWeaponTracker::DealShareOfSwing(HitDamageLog& log, Ref<HealthBase> from, Ref<HealthBase> to, float share,
                                         FollowUpHit hit, double delay) {
  if (!TryClaimShare(from, to)) return;
  // The claim is made now, but the damage comes from a detached task. That task gets the log's
  // address, not a copy, so the log has to outlive it.
  FollowUpHits::DealShareNextFrame(this, &log, from, to, {.Share = share, .Delay = delay}, std::move(hit)).Detach();
}

void PairWeaponTracker::DealShareOfGroup(HitDamageLog& log, Ref<HealthBase> target, int group, float share,
                                         FollowUpHit hit) {
  // The target stands on both sides of the pair, so this competes with a swing's share from a
  // target to itself. NoGroup is tested first, so that such a call doesn't use up the claim.
  if (group == NoGroup || !TryClaimShare(target, target)) return;
  FollowUpHits::DealShareNextFrame(this, &log, target, target, {.Share = share, .Group = group}, std::move(hit))
      .Detach();
}

std::unique_ptr<HitDamageLog> PairWeaponTracker::CreateDamageLog(HitDamageLog::Filter counts, Groups groups) {
  Callback<int()> group;
  // For other groups the callback stays empty.
  if (groups == Groups::Actions) group = {this, &PairWeaponTracker::PlayingGroup};
  return std::make_unique<HitDamageLog>(this, Player(), std::move(counts), std::move(group));
}

Ref<MeleeWeapon> PairWeaponTracker::Blade() const {
  const auto hands = Mechanic().ActiveHands(Player());
  // The right hand is asked first, so it wins if both hold a blade that counts.
  for (const IEquipmentSlot* slot : {hands.Right, hands.Left}) {
    const auto blade = slot ? slot->Instance().As<MeleeWeapon>() : nullptr;
    if (blade && Mechanic().IsDealtBy(blade)) return blade;
  }
  return nullptr;
}

Ptr<WeaponBlow> PairWeaponTracker::BlowFrom(Vec3 from, const WeaponBlow::Look& look) const {
  const auto blade = Blade();
  return blade ? Make<WeaponBlow>(blade, from, look) : nullptr;
}
