// What changes the target between two ticks: redirects, taunts and hits; and the rule about ghosts.
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/framework/targeting/target_markers.hpp"

// NeedsHealth records whether the target had a Health at the start. A place without one holds as
// long as it exists; a character whose Health has since gone doesn't, though Health is null in
// both cases.
TargetFinder::RedirectEntry::RedirectEntry(SourceKey key, Ref<SceneObject> target)
    : Key(key), Target(target), Health(target ? target->FindAbove<::Health>() : nullptr), NeedsHealth(Health) {}

bool TargetFinder::RedirectEntry::Holds() const { return Target && (!NeedsHealth || (Health && Health->IsAlive())); }

int TargetFinder::IndexOfRedirect(SourceKey key) const {
  auto found = std::ranges::find(_redirects, key, &RedirectEntry::Key);
  return found == _redirects.end() ? -1 : int(found - _redirects.begin());
}

void TargetFinder::Redirect(SourceKey key, Ref<SceneObject> target) {
  // A known key is replaced where it stands and keeps its rank; a new one goes to the end, where
  // CurrentRedirect looks first.
  if (const int index = IndexOfRedirect(key); index >= 0)
    _redirects[size_t(index)] = {key, target};
  else
    _redirects.emplace_back(key, target);
  TargetChanged.RaiseGuarded(*this);
}

void TargetFinder::EndRedirect(SourceKey key) {
  const int index = IndexOfRedirect(key);
  if (index < 0) return;
  _redirects.erase(_redirects.begin() + index);
  TargetChanged.RaiseGuarded(*this);
}

Ref<SceneObject> TargetFinder::CurrentRedirect() const {
  // From the newest to the oldest: if A and then B redirect and B's target dies, A's is used
  // again. Such entries are skipped, not removed.
  for (auto entry = _redirects.rbegin(); entry != _redirects.rend(); ++entry)
    if (entry->Holds()) return entry->Target;
  return nullptr;
}

bool TargetFinder::Holds(SourceKey key) const {
  const int index = IndexOfRedirect(key);
  return index >= 0 && _redirects[size_t(index)].Holds();
}

void TargetFinder::Taunt(Ref<SceneObject> taunter) {
  SetTarget(taunter);
  // Set after SetTarget, which clears _taunter on a change. If the taunter was refused, the
  // present target stays and no taunt begins.
  if (_target == taunter) _taunter = taunter;
}

bool TargetFinder::HuntsGhosts() const {
  return PicksGhostsByDamage && _ai && _ai->Equipment() && _ai->Equipment()->DealsNonPhysicalDamage();
}

LayerMask TargetFinder::GhostLayers() const { return HuntsGhosts() ? Layers::Mask({GhostLayer}) : LayerMask(); }

bool TargetFinder::IsGhost(const SceneObject& candidate) { return bool(candidate.FindAbove<IGhost>()); }

bool TargetFinder::IsGhostItCannotHurt(Ref<SceneObject> candidate) const {
  return PicksGhostsByDamage && candidate && IsGhost(*candidate) && !HuntsGhosts();
}

bool TargetFinder::IsEngaged(bool ranged, float targetDistance, bool seesTarget, float attackReach) {
  // With an attack reach of 2 metres a melee owner is engaged up to max(4, 3) = 4 metres, with a
  // reach of 5 up to 6.
  return ranged ? seesTarget : targetDistance <= std::max(MeleeReachMetres, attackReach + AttackReachMargin);
}

// OnUpdate calls this while the target is kept. Once the owner can't fight it, _engagedAt stands
// still and the unengaged time grows.
void TargetFinder::TrackEngagement() {
  if (!_ai || !_target) return;
  const bool ranged = _ai->HoldsRangedWeapon();
  const float distance = Distance(_target->Tf().Position(), Tf().Position());
  if (IsEngaged(ranged, distance, ranged && _ai->SeesTarget(), _ai->AttackReach())) _engagedAt = Now();
}

// An ordinary owner with 200 health switches after 4 seconds if the attacker dealt 40 and the
// target 30: 40 / 200 = 0.2 reaches the share of 0.15, and 40 exceeds 30 * 1.3 = 39. Had the
// target dealt 35, it would stay, unless it is out of reach and the attacker has just hit.
bool TargetFinder::ShouldSwitch(double heldSeconds, double unengagedSeconds, double sinceAttackerHit,
                                float attackerDamage, float targetDamage, float maxHealth, bool boss) {
  if (heldSeconds < (boss ? BossHoldSeconds : HoldSeconds)) return false;
  const bool isOutOfReach = unengagedSeconds >= (boss ? BossUnreachableSeconds : UnreachableSeconds);
  const bool hitsHard = attackerDamage / maxHealth >= HardHitShare && attackerDamage >= targetDamage * HardHitLead;
  return (isOutOfReach && sinceAttackerHit <= RecentHitSeconds) || hitsHard;
}

void TargetFinder::ListenToHits() {
  if (!_ai || !_ai->Health()) return;
  _ai->Health()->DamageTaken.Add(this, [this](const DamageTakenEventArgs& taken) {
    const Tags& tags = taken.CustomData();
    OnDamageTaken({taken.Owner, taken.Damage, AI::IsDamageOverTimeTick(tags), tags.Has<QuietHitTag>()});
  });
}

void TargetFinder::OnDamageTaken(const Hit& hit) {
  const Ref<Health> own = _ai->Health(), his = hit.Attacker ? hit.Attacker->FindAbove<Health>() : nullptr;
  if (!his || his == own || !his->IsAlive() || IsAlly(&his->Object())) return;
  SceneObject& attacker = his->Object();

  const double now = Now();
  // Recorded before the checks below, so damage dealt while the target is locked still counts once
  // it may change. RecordOf also creates _attackers, which TargetDamage reads.
  AttackerDamage& record = RecordOf(attacker);
  record.Add(hit.Damage, now, !hit.IsTick);
  if (KeepsTargetAgainst(hit) || Hunts(&attacker)) return;
  // An attacker who has dealt nothing but ticks has a LastHitAt of -Infinity, so he can't profit
  // from a target out of reach, but he can still win by hard damage.
  if (ShouldSwitch(now - _heldSince, now - _engagedAt, now - record.LastHitAt, record.DamageWithin(now),
                   TargetDamage(now), float(own->MaxValue()), _ai->IsBoss()) &&
      IsInRange(attacker))
    SetTarget(&attacker);
}

bool TargetFinder::KeepsTargetAgainst(const Hit& hit) const {
  // Without a target there is nothing to turn from: a hit doesn't give the owner its first one
  // here.
  return !_target || !_ai->Health()->IsAlive() || Blindness.IsActive() || Hush.IsActive() || IsTaunted() ||
         HoldsForcedTarget(_target) || hit.IsQuiet;
}

// Returns the attacker's record. A new attacker reuses the one whose last damage is oldest, but never the target's.
AttackerDamage& TargetFinder::RecordOf(SceneObject& attacker) {
  if (!_attackers) _attackers = std::make_unique<std::array<AttackerDamage, AttackerSlots>>();
  for (AttackerDamage& record : *_attackers)
    if (record.Attacker.Get() == &attacker) return record;

  // Pairs compare the flag first, so the target's record comes last; among the rest an unused one,
  // last seen at -Infinity, is taken first.
  auto worth = [&](const AttackerDamage& record) { return std::pair(Hunts(record.Attacker), record.LastSeen()); };
  AttackerDamage& reused = *std::ranges::min_element(*_attackers, {}, worth);
  reused.Reset(&attacker);
  return reused;
}

float TargetFinder::TargetDamage(double now) const {
  for (const AttackerDamage& record : *_attackers)
    if (Hunts(record.Attacker)) return record.DamageWithin(now);
  return 0;
}
