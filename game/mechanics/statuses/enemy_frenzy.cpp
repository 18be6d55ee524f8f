#include "game/mechanics/statuses/enemy_frenzy.hpp"

#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"

namespace {
// Powers also redirect enemies to other targets without a frenzy. The prefix keeps the keys apart.
SourceKey IdOf(Name key) { return "frenzy:" + std::string(key.Text()); }
}  // namespace

bool EnemyFrenzy::CanFrenzy(Ref<AI> enemy) {
  return enemy && !EnemyClass::IsBoss(enemy) && enemy->Health()->IsAlive() && enemy->Enabled() &&
         enemy->TargetFinder() && !enemy->IsDormant() && !enemy->IsFrozenOrPetrified() && !enemy->IsTimeStopped() &&
         !enemy->FinisherHold.IsActive() && !EnemyStand::IsEmerging(enemy);
}

bool EnemyFrenzy::IsFrenzied(Ref<AI> enemy) { return enemy && enemy->HitsOwnSide(); }

bool EnemyFrenzy::IsVictimFor(const AI& enemy, Ref<AI> other) {
  return other && other.Get() != &enemy && other->Health()->IsAlive() && other->Enabled() && !other->IsDormant() &&
         other->Faction() == enemy.Faction() && CanBeStruckBy(enemy, *other) &&
         MasteryTargeting::IsLevel(enemy.Tf().Position(), other->Tf().Position());
}

bool EnemyFrenzy::CanBeStruckBy(const AI& enemy, const AI& other) {
  const Faction side = enemy.Faction();
  const LayerMask struck =
      side.AllyControllerLayersMask() | (side.AttackLayersMask() & ~side.EnemyControllerLayersMask());
  return struck.Has(other.Object().Layer());
}

Ref<AI> EnemyFrenzy::NearestVictim(Ref<AI> enemy, float radius) {
  if (!enemy) return nullptr;
  Ref<AI> nearest;
  float best = radius * radius;
  for (Ref<AI> other : AI::Instances()) {
    if (!IsVictimFor(*enemy, other)) continue;
    const float square = LengthSquared(other->Tf().Position() - enemy->Tf().Position());
    if (square > best) continue;
    nearest = other;
    best = square;
  }
  return nearest;
}

bool EnemyFrenzy::Begin(Ref<AI> enemy, Name key, Ref<AI> victim) {
  if (!key || !CanFrenzy(enemy) || !IsVictimFor(*enemy, victim)) return false;
  Of<EnemyFrenzy>(*enemy).Add(key);
  enemy->TargetFinder()->Redirect(IdOf(key), &victim->Object());
  return true;
}

bool EnemyFrenzy::HasVictim(Ref<AI> enemy, Name key) {
  return enemy && enemy->TargetFinder() && enemy->TargetFinder()->Holds(IdOf(key));
}

void EnemyFrenzy::Retarget(Ref<AI> enemy, Name key, Ref<AI> victim) {
  const Ref<EnemyFrenzy> frenzy = On<EnemyFrenzy>(enemy);
  if (frenzy && frenzy->Holds(key) && IsVictimFor(*enemy, victim))
    enemy->TargetFinder()->Redirect(IdOf(key), &victim->Object());
}

void EnemyFrenzy::End(Ref<AI> enemy, Name key) {
  if (const Ref<EnemyFrenzy> frenzy = On<EnemyFrenzy>(enemy)) frenzy->Remove(key);
}

void EnemyFrenzy::Remove(Name key) {
  if (EnemyStatus::Remove(key) && _ai->TargetFinder()) _ai->TargetFinder()->EndRedirect(IdOf(key));
}

void EnemyFrenzy::Hold(AI& enemy, bool isHeld) { enemy.OwnSideHits.Set(this, isHeld); }

void EnemyFrenzy::OnFrame() {
  if (!IsEnemyAlive())
    for (const auto& [key, none] : _held) Remove(key);
  GoesOn();
}
