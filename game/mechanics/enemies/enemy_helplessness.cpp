#include "game/mechanics/enemies/enemy_helplessness.hpp"

#include "game/animation/character_animator.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/player.hpp"

namespace {
Helpless If(bool isSo, Helpless what) { return isSo ? what : Helpless::None; }
}  // namespace

Helpless EnemyHelplessness::CannotMoveOf(Ref<AI> enemy) {
  if (!enemy) return Helpless::None;
  return If(enemy->IsPetrified(), Helpless::Petrified) | If(enemy->IsFrozen(), Helpless::Frozen) |
         If(EnemyTerror::IsTerrified(enemy), Helpless::Terrified) | If(enemy->IsRooted(), Helpless::Rooted) |
         If(enemy->IsKnockedDown(), Helpless::Lying) | If(EnemyStand::IsStanding(enemy), Helpless::Standing) |
         If(enemy->IsTimeStopped(), Helpless::TimeStopped);
}

Helpless EnemyHelplessness::CannotAnswerOf(Ref<const Player> player, Ref<AI> enemy, Ref<const IStanceBreaker> parry,
                                           double reelRecovery) {
  if (!enemy) return Helpless::None;
  const Ref<TargetFinder> finder = enemy->TargetFinder();
  const bool isBlind = finder && finder->Blindness.IsActive(), isLedHome = FightMemory::IsLedHome(enemy);
  const bool fightsHero = player && finder && finder->Hunts(&player->Object()) && !isLedHome;
  return CannotMoveOf(enemy) | If(isBlind && !isLedHome, Helpless::Blinded) |
         If(finder && !isBlind && !finder->Target(), Helpless::Unaware) |
         If(parry && parry->IsStanceBroken(*enemy), Helpless::StanceBroken) |
         If(IsPlaying(enemy, AI::ShieldGuardBreakState), Helpless::GuardBroken) |
         If(enemy->IsBlockStunned(), Helpless::BlockStunned) |
         If(fightsHero && enemy->HasReeledWithin(float(reelRecovery)), Helpless::Reeling);
}

bool EnemyHelplessness::IsPlaying(Ref<AI> enemy, Name state) {
  if (!enemy || !enemy->Animator()->Animator().Running()) return false;
  const Animator& animator = enemy->Animator()->Animator();
  return animator.Current(0).Is(state) || (animator.InTransition(0) && animator.Next(0).Is(state));
}

Helpless HelplessMemory::SpentOf(Ref<AI> enemy) const {
  const Helpless* spent = _spent.Find(enemy);
  return spent ? *spent : Helpless::None;
}

void HelplessMemory::Observe(Ref<AI> enemy, Helpless now) {
  Helpless* spent = enemy ? _spent.Find(enemy) : nullptr;
  if (!spent) return;
  *spent = *spent & now;
  if (*spent == Helpless::None) _spent.Remove(enemy);
}

bool HelplessMemory::TrySpend(Ref<AI> enemy, Helpless now) {
  if (!enemy) return false;
  Observe(enemy, now);
  if (FreshOf(enemy, now) == Helpless::None) return false;
  _spent[enemy] = now;
  return true;
}

void HelplessMemory::ObserveAll(const States& statesOf) {
  for (const auto& [enemy, spent] : _spent) {
    if (enemy && enemy->Health()->IsAlive())
      Observe(enemy, statesOf(*enemy));
    else
      _spent.Remove(enemy);
  }
}
